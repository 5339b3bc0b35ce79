import { host } from '@/host'
import { toast } from '@/runtime'

/** Puts a text on the clipboard and says so; a text that was not copied ends here. */
export async function copyText(text: string): Promise<void> {
  await host.copyText({ text })
  toast('复制成功', { icon: 'success' })
}
