import { reactive } from 'vue'

export interface ToastOptions {
  icon?: 'success'
  durationMs?: number
  position?: 'bottom'
  /** Blocks taps on the screen while the toast is shown. */
  mask?: boolean
}

export interface ModalOptions {
  title?: string
  content: string
  confirmText?: string
  confirmColor?: string
  cancelText?: string
  /** False shows only the confirm button. */
  showCancel?: boolean
}

/** One use of the loading overlay, which all callers of `openLoading` share. */
interface Loader {
  text: string
  mask: boolean
  hasTimeout: boolean
  staysOnLeave: boolean
}

/** What is shown above all screens: one toast, the first of the open dialogs, and one loading overlay. */
export const feedback = reactive({
  toast: undefined as (ToastOptions & { text: string; key: number }) | undefined,
  modals: [] as (ModalOptions & { close: (confirmed?: boolean) => void })[],
  loaders: [] as Loader[],
})

let toastCount = 0
let toastTimer: ReturnType<typeof setTimeout>
/**
 * When the current toast disappears. Measured by `performance.now()`, because the user can change the phone's clock.
 */
let toastEndsAt = 0
let queuedToastTimer: ReturnType<typeof setTimeout>

export function toast(text: string, options: ToastOptions = {}): void {
  const { durationMs = 1500 } = options
  clearTimeout(toastTimer)
  feedback.toast = { ...options, text, key: ++toastCount }
  toastEndsAt = performance.now() + durationMs
  toastTimer = setTimeout(() => (feedback.toast = undefined), durationMs)
}

/**
 * Shows a toast after the current one has disappeared. For messages about something that the user has not just done,
 * such as a failed refresh in the background.
 */
export function queueToast(text: string): void {
  const remainingMs = toastEndsAt - performance.now()
  clearTimeout(queuedToastTimer)
  if (remainingMs <= 0 || feedback.toast?.text === text) toast(text)
  else queuedToastTimer = setTimeout(queueToast, remainingMs, text)
}

/**
 * Opens a dialog. Resolves to true if the user confirms, to false if they cancel, and to undefined if the dialog is
 * closed in another way, for example with the back key. Further dialogs wait until the first one is closed.
 */
export function modal(options: ModalOptions): Promise<boolean | undefined> {
  return new Promise(resolve => {
    feedback.modals.push({
      ...options,
      close(confirmed) {
        feedback.modals.shift()
        resolve(confirmed)
      },
    })
  })
}

/** Closes all open dialogs; their promises resolve to undefined. */
export function closeModals(): void {
  for (const openModal of [...feedback.modals]) openModal.close()
}

const closeDelayMs = 200
const loadingTimeoutMs = 10_000
let loadingTimeout: ReturnType<typeof setTimeout> | undefined

/**
 * Opens the loading overlay and returns a function that ends this use of it. All callers share one overlay, which
 * closes shortly after the last use has ended.
 *
 * - `hasTimeout`: the use ends by itself after at most 10 s, so that a lost response can't block the app. False for
 *   long work such as uploads, which lasts until it ends or the user leaves the screen.
 * - `staysOnLeave`: the overlay stays open even if the user leaves the screen. For work that must not be interrupted.
 */
export function openLoading(
  text = '',
  { mask = true, hasTimeout = true, staysOnLeave = false } = {},
): () => void {
  feedback.loaders.push({ text, mask, hasTimeout, staysOnLeave })
  // Read the loader back: Vue wraps the objects in the list, and `===` below compares the wrapped ones.
  const loader = feedback.loaders.at(-1)!
  if (hasTimeout)
    loadingTimeout ??= setTimeout(() => removeLoaders(other => other.hasTimeout), loadingTimeoutMs)
  return () => setTimeout(() => removeLoaders(other => other === loader), closeDelayMs)
}

/** Closes the loading overlay when the user leaves a screen, except for work that must not be interrupted. */
export const closeLoadingOnLeave = () => removeLoaders(loader => !loader.staysOnLeave)

function removeLoaders(hasEnded: (loader: Loader) => boolean): void {
  feedback.loaders = feedback.loaders.filter(loader => !hasEnded(loader))
  if (feedback.loaders.some(loader => loader.hasTimeout)) return
  clearTimeout(loadingTimeout)
  loadingTimeout = undefined
}

/**
 * Returns the text of the loading overlay. The text of long work, such as an upload, is preferred to that of
 * requests.
 */
export function getLoadingText(): string {
  const longWork = feedback.loaders.findLast(loader => !loader.hasTimeout)
  const loader = longWork ?? feedback.loaders[0]
  return loader?.text ?? ''
}
