/** The options with which a screen opens a dialog. Most dialogs use only some of them. */
export interface DialogOptions {
  /** Whether the user can close the dialog by a tap outside of it. */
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
