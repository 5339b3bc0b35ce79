import { host } from '@/host'
import { toast, type ToastOptions } from '@/runtime'
import { noPlateText } from './verification'

/** Puts a text on the clipboard and says so; a text that was not copied ends here. */
export async function copyText(text: string, look?: ToastOptions): Promise<void> {
  await host.copyText({ text })
  toast('复制成功', look)
}

/** What a row of facts offers beside its text: to copy it, if there is one and it isn't the word for "no plate". */
export const createCopyAction = (text: unknown, look?: ToastOptions) => ({
  actionText: !!text && text !== noPlateText && ('复制' as const),
  onAction: () => copyText(String(text), look),
})
