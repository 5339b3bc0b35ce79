import { watch } from 'vue'
import { closeModals, isSaving, modal, onBackPress, usePage, type ModalOptions } from '@/runtime'

/**
 * Asks before the user leaves while something would be lost: quiet while a save is on its way, and the question goes
 * with its reason.
 */
export function useUnsavedWarning(
  isChanged: () => boolean,
  question: ModalOptions = { content: '编辑内容未保存，是否确定退出？' },
): void {
  const page = usePage()
  let isAsking = false
  async function askToLeave(): Promise<void> {
    isAsking = true
    const leaves = await modal(question)
    isAsking = false
    if (leaves) await page.back()
  }
  watch(isChanged, changed => !changed && isAsking && closeModals())
  onBackPress(source => {
    if (source !== 'user' || isSaving(page) || !isChanged()) return false
    void askToLeave()
    return true
  })
}
