/** What a screen says when it opens a dialog. Each dialog takes what it has a place for. */
export interface DialogOptions {
  /** A tap beside the dialog closes it. */
  maskClick?: boolean
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  cancelColor?: string
  showConfirm?: boolean
  confirmText?: string
  confirmColor?: string
}
