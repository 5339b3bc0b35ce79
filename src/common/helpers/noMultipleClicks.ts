const pause = 500
let locked = false

/** Runs a tap's function unless another tap, anywhere in the app, ran less than half a second ago. */
export function noMultipleClicks(run: () => unknown): void
export function noMultipleClicks<Value>(run: (value: Value) => unknown, value: Value): void
export function noMultipleClicks(run: (value?: unknown) => unknown, value?: unknown): void {
  if (locked) return
  locked = true
  try {
    const isGiven = value !== undefined && value !== null && !Number.isNaN(value)
    const work = isGiven ? run(value) : run()
    setTimeout(() => (locked = false), pause)
    // What the service refused was already told to the user.
    if (work instanceof Promise) work.catch(error => error instanceof Error && console.error(error))
  } catch (error) {
    locked = false
    console.error(error)
  }
}
