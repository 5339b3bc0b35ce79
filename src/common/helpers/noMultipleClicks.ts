import { doubleTapMs } from '@/runtime'
import { logError } from './logError'

let isLocked = false

/**
 * Ignores a tap that follows another one within half a second, anywhere in the app. Otherwise calls `onTap`, with `value`
 * if there is one.
 */
export function noMultipleClicks(onTap: () => unknown): void
export function noMultipleClicks<Value>(onTap: (value: Value) => unknown, value: Value): void
/** Calls `onTap`, unless another tap was handled less than half a second ago. */
export function noMultipleClicks(onTap: (value?: unknown) => unknown, value?: unknown): void {
  if (isLocked) return
  isLocked = true
  const hasValue = value !== undefined && value !== null && !Number.isNaN(value)
  try {
    if (hasValue) onTap(value)
    else onTap()
    setTimeout(() => {
      isLocked = false
    }, doubleTapMs)
  } catch (error) {
    // The action has failed, so the user may try again at once.
    isLocked = false
    logError(error)
  }
}
