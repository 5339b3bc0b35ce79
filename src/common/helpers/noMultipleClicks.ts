import { doubleTapMs } from '@/runtime'
import { logError } from './logError'

let locked = false

/** Runs a tap's function unless another tap, anywhere in the app, ran less than half a second ago. */
export function noMultipleClicks(run: () => unknown): void
export function noMultipleClicks<Value>(run: (value: Value) => unknown, value: Value): void
export function noMultipleClicks(run: (value?: unknown) => unknown, value?: unknown): void {
  if (locked) return
  locked = true
  try {
    if (value === undefined || value === null || Number.isNaN(value)) run()
    else run(value)
    setTimeout(() => (locked = false), doubleTapMs)
  } catch (error) {
    locked = false
    logError(error)
  }
}
