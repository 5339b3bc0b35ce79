import { ref } from 'vue'
import type { Page } from './page'

// Many users tap twice where one tap is enough. The second tap must neither repeat the action of the first one nor press
// a button that has just appeared under the finger. These functions and components ignore it:
//
// - `openScreen`: a tap that opens a screen while the same page is already opening one.
// - `ignoreDoubleTap`: any tap on a page that has just opened or become visible again.
// - `createTapGuard`: a tap on a dialog that has just opened, or on the button of a form above which a sheet has just
//   closed.
// - `AppSheet`: a tap on a sheet that has just opened or is closing.
// - `noMultipleClicks`: a tap that follows another one within half a second, if both use this function.
// - `useSave`: a tap on a save button while the save is still running.
// - `openWebView`: a tap on the link of a web page that the user has tapped within the last half second.

/** A tap that follows another one within this time belongs to a double tap. */
export const doubleTapMs = 500

/**
 * Makes a page ignore taps right after it has opened or become visible again. Otherwise the second tap of a double
 * tap would press a button of this page, although the user has tapped on the previous page.
 */
export function ignoreDoubleTap(page: Page): void {
  page.state.ignoresTaps = true
  setTimeout(() => (page.state.ignoresTaps = false), Math.max(page.animationMs, doubleTapMs))
}

/**
 * Creates a flag for buttons that must ignore the second tap of a double tap. After a call of `ignoreTaps`, the flag
 * `ignoresTaps` is true for `durationMs`.
 */
export function createTapGuard(durationMs: number) {
  const ignoresTaps = ref(false)
  let timer: ReturnType<typeof setTimeout>

  /** Ignores taps from now on for `durationMs`. */
  function ignoreTaps(): void {
    ignoresTaps.value = true
    clearTimeout(timer)
    timer = setTimeout(() => (ignoresTaps.value = false), durationMs)
  }

  return { ignoresTaps, ignoreTaps }
}
