import { modal, onBackPress, usePage } from '@/runtime'

/** Asks before the user leaves with changes that are not saved. */
export function useUnsaved(isChanged: () => boolean): void {
  const page = usePage()
  async function askToLeave(): Promise<void> {
    if (await modal({ content: '编辑内容未保存，是否确定退出？' })) await page.back()
  }
  onBackPress(source => {
    if (source !== 'user' || !isChanged()) return false
    void askToLeave()
    return true
  })
}
