import { ref } from 'vue'
import type { Page } from './page'

// Many users tap twice where one tap is enough. The first tap may open a screen or a dialog. The second one must
// neither open it again nor hit a button that has just appeared under the finger. Therefore:
// - `openScreen` ignores a call while the same page is already opening a screen.
// - Pages and dialogs ignore taps right after they have appeared. They use the functions of this file.

/** A tap that follows another one within this time belongs to a double tap. */
export const doubleTapMs = 500

/**
 * Lets a page ignore taps right after it has opened or become visible again. Otherwise the second tap of a double tap
 * would hit a button of this page, although the user has tapped on the previous one.
 */
export function ignoreDoubleTap(page: Page): void {
  page.state.ignoresTaps = true
  setTimeout(() => (page.state.ignoresTaps = false), Math.max(page.animationMs, doubleTapMs))
}

/**
 * Creates a flag for a dialog or a sheet that must ignore the second tap of a double tap. `ignoresTaps` is true for
 * `durationMs` after each call of `ignoreTaps`.
 */
export function createTapGuard(durationMs: number) {
  const ignoresTaps = ref(false)
  let timer: ReturnType<typeof setTimeout>

  function ignoreTaps(): void {
    ignoresTaps.value = true
    clearTimeout(timer)
    timer = setTimeout(() => (ignoresTaps.value = false), durationMs)
  }

  return { ignoresTaps, ignoreTaps }
}
