import { host } from '@/host'
import { toast, type ToastOptions } from '@/runtime'

/** Puts a text on the clipboard and says so; a text that was not copied ends here. */
export async function copyText(text: string, look?: ToastOptions): Promise<void> {
  await host.copyText({ text })
  toast('复制成功', look)
}
