import { ref, type Ref } from 'vue'
import type { Page } from './page'

/** The screen refreshes if the user pulls at least this far, in pixels. */
const refreshDistance = 56
const maxDistance = 90
const minRefreshMs = 500
/** After so many pixels it is clear in which direction the finger moves. */
const directionDistance = 4

/** Refreshes a screen when the user pulls it down from the top. `distance` is the height of the refresh indicator. */
export function usePullDown(page: Page, scroller: Readonly<Ref<HTMLElement | null>>) {
  const distance = ref(0)
  const isRefreshing = ref(false)
  /** Where the finger touched the screen. Undefined if this touch is not a pull. */
  let startPoint: { x: number; y: number } | undefined

  /** Starts a pull if one finger touches the screen while its content is scrolled to the top. */
  function onTouchStart(event: TouchEvent) {
    // A second finger ends the pull. Close the indicator now: if it closed after the next tap, the rows would move up
    // and the tap would hit the wrong row.
    if (!isRefreshing.value) distance.value = 0
    const touch = event.touches[0]!
    const hasOneFinger = event.touches.length === 1
    const canPull = page.window.enablePullDownRefresh && !isRefreshing.value && hasOneFinger
    const isPull = canPull && scroller.value!.scrollTop <= 0
    startPoint = isPull ? { x: touch.clientX, y: touch.clientY } : undefined
  }

  /** Opens the refresh indicator as far as the user pulls. It follows at half the speed of the finger. */
  function onTouchMove(event: TouchEvent) {
    if (!startPoint) return
    const movedDown = event.touches[0]!.clientY - startPoint.y
    const movedSideways = Math.abs(event.touches[0]!.clientX - startPoint.x)
    if (!distance.value && (movedDown <= 0 || movedSideways > movedDown)) {
      // The user scrolls up or swipes sideways: ignore the rest of this touch.
      if (movedDown < -directionDistance || movedSideways > directionDistance) startPoint = undefined
      return
    }
    distance.value = Math.max(0, Math.min(maxDistance, movedDown / 2))
  }

  /** Refreshes the screen if the user has pulled far enough. Otherwise closes the indicator. */
  async function onTouchEnd() {
    if (!startPoint) return
    startPoint = undefined
    if (distance.value < refreshDistance) {
      distance.value = 0
      return
    }
    isRefreshing.value = true
    distance.value = refreshDistance
    await Promise.allSettled([
      ...page.runHooks('pullDown'),
      new Promise(resolve => setTimeout(resolve, minRefreshMs)),
    ])
    isRefreshing.value = false
    distance.value = 0
  }

  return { distance, isRefreshing, onTouchStart, onTouchMove, onTouchEnd }
}
