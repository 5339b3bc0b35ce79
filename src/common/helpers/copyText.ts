import { host } from '@/host'
import { toast, type ToastOptions } from '@/runtime'
import { noPlateText } from './verification'

/** Copies a text to the clipboard and shows "复制成功". Shows nothing if copying fails. */
export async function copyText(text: string, toastOptions?: ToastOptions): Promise<void> {
  await host.copyText({ text })
  toast('复制成功', toastOptions)
}

/** The button "复制" for an info row. It is hidden if there is no text, or if the text only means "no plate yet". */
export const createCopyAction = (text: unknown, toastOptions?: ToastOptions) => ({
  actionText: !!text && text !== noPlateText && ('复制' as const),
  onAction: () => copyText(String(text), toastOptions),
})
