import { watch } from 'vue'
import { closeModals, isSaving, modal, onBackPress, usePage, type ModalOptions } from '@/runtime'

/**
 * Shows a dialog when the user goes back with unsaved changes. No dialog is shown during a save. An open dialog closes
 * when there are no unsaved changes any more.
 */
export function useUnsavedWarning(
  hasUnsavedChanges: () => boolean,
  dialog: ModalOptions = { content: '编辑内容未保存，是否确定退出？' },
): void {
  const page = usePage()
  let isDialogOpen = false
  /** Shows the dialog. If the user confirms that their changes may be lost, the screen closes. */
  async function confirmLeaving(): Promise<void> {
    isDialogOpen = true
    const isConfirmed = await modal(dialog)
    isDialogOpen = false
    if (isConfirmed) await page.back()
  }
  watch(hasUnsavedChanges, hasChanges => {
    if (!hasChanges && isDialogOpen) closeModals()
  })
  onBackPress(source => {
    const needsConfirmation = source === 'user' && !isSaving(page) && hasUnsavedChanges()
    if (!needsConfirmation) return false
    void confirmLeaving()
    // Keeps the screen open until the user has confirmed.
    return true
  })
}
