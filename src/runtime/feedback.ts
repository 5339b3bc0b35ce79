import { reactive } from 'vue'

export interface ToastOptions {
  icon?: 'success'
  durationMs?: number
  position?: 'bottom'
  /** Blocks touches while it shows. */
  mask?: boolean
}

export interface ModalOptions {
  title?: string
  content: string
  confirmText?: string
  confirmColor?: string
  cancelText?: string
  /** False leaves the one button. */
  showCancel?: boolean
}

interface Loader {
  text: string
  mask: boolean
  hasTimeout: boolean
  staysOnLeave: boolean
}

/** What lies above all screens: one toast, one modal at a time, one loading box. */
export const feedback = reactive({
  toast: undefined as (ToastOptions & { text: string; key: number }) | undefined,
  modals: [] as (ModalOptions & { settle: (confirmed?: boolean) => void })[],
  loaders: [] as Loader[],
})

let toastCount = 0
let toastTimer: ReturnType<typeof setTimeout>
/** By `performance.now()`: the phone's clock can be put back. */
let toastEnd = 0
let nextTimer: ReturnType<typeof setTimeout>

export function toast(text: string, options: ToastOptions = {}): void {
  const { durationMs = 1500 } = options
  clearTimeout(toastTimer)
  feedback.toast = { ...options, text, key: ++toastCount }
  toastEnd = performance.now() + durationMs
  toastTimer = setTimeout(() => (feedback.toast = undefined), durationMs)
}

/** For what the user did not just ask for, such as a refresh that failed: the present toast can be read first. */
export function queueToast(text: string): void {
  const wait = toastEnd - performance.now()
  clearTimeout(nextTimer)
  if (wait <= 0 || feedback.toast?.text === text) toast(text)
  else nextTimer = setTimeout(queueToast, wait, text)
}

/**
 * Asks the user; resolves with whether the confirm button was tapped, or with nothing when the question was closed
 * without an answer. Several questions wait in a line.
 */
export function modal(options: ModalOptions): Promise<boolean | undefined> {
  return new Promise(resolve => {
    feedback.modals.push({
      ...options,
      settle(confirmed) {
        feedback.modals.shift()
        resolve(confirmed)
      },
    })
  })
}

/** Closes whatever is still being asked. */
export function closeModals(): void {
  for (const question of [...feedback.modals]) question.settle()
}

const closeDelay = 200
const forcedEndAfter = 10_000
let forcedEnd: ReturnType<typeof setTimeout> | undefined

/**
 * Opens the loading box, which all openers share, and gives the function that ends this one's use of it. It
 * closes shortly after the last use has ended. Uses with `forcedEnd` are dropped 10 s after the first of them
 * began, so that a lost answer never blocks the app; others, such as an upload's, last until they end or the user
 * leaves the screen. Only a `staysOnLeave` one, for what must not be disturbed, outlives even that.
 */
export function openLoading(
  text = '',
  { mask = true, hasTimeout: forced = true, staysOnLeave = false } = {},
): () => void {
  feedback.loaders.push({ text, mask, hasTimeout: forced, staysOnLeave })
  const loader = feedback.loaders.at(-1)!
  if (forced) forcedEnd ??= setTimeout(() => drop(other => other.hasTimeout), forcedEndAfter)
  return () => setTimeout(() => drop(other => other === loader), closeDelay)
}

/** Whoever leaves a screen no longer waits for it. */
export const closeLoadingOnLeave = () => drop(loader => !loader.staysOnLeave)

function drop(ended: (loader: Loader) => boolean): void {
  feedback.loaders = feedback.loaders.filter(loader => !ended(loader))
  if (feedback.loaders.some(loader => loader.hasTimeout)) return
  clearTimeout(forcedEnd)
  forcedEnd = undefined
}

/** The text of the box: that of an upload or an update before that of the requests beneath it. */
export function getLoadingText(): string {
  return (feedback.loaders.findLast(loader => !loader.hasTimeout) ?? feedback.loaders[0])?.text ?? ''
}
