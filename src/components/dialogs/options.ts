/** With these options a screen opens a dialog. Each dialog uses only those that it supports. */
export interface DialogOptions {
  /** Whether a tap beside the dialog closes it. */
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
