import { modal, onBackPress, usePage } from '@/runtime'

/**
 * Asks before the user leaves with changes that are not saved. Its answer is to be called whenever the contents are
 * those of the service: loaded, or accepted by it.
 */
export function useUnsaved(contents: () => unknown): () => void {
  const page = usePage()
  const now = () => JSON.stringify(contents())
  let stored = now()

  async function askToLeave(): Promise<void> {
    if (await modal({ content: '编辑内容未保存，是否确定退出？' })) await page.back()
  }
  onBackPress(source => {
    if (source !== 'user' || now() === stored) return false
    void askToLeave()
    return true
  })
  return () => (stored = now())
}
