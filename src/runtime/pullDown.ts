import { ref, type Ref } from 'vue'
import type { Page } from './page'

const triggerAt = 56
const farthest = 90
const shownAtLeast = 500

/** The pull from the top of a screen that refreshes it. */
export function usePullDown(page: Page, scroller: Readonly<Ref<HTMLElement | null>>) {
  const distance = ref(0)
  const refreshing = ref(false)
  let from: { x: number; y: number } | undefined

  function start(event: TouchEvent) {
    // A second finger ends the pull. Left open, the band would close under the next tap, which would meet the row below.
    if (!refreshing.value) distance.value = 0
    const touch = event.touches[0]!
    const possible = page.window.enablePullDownRefresh && !refreshing.value && event.touches.length === 1
    from = possible && scroller.value!.scrollTop <= 0 ? { x: touch.clientX, y: touch.clientY } : undefined
  }

  function move(event: TouchEvent) {
    if (!from) return
    const down = event.touches[0]!.clientY - from.y
    const aside = Math.abs(event.touches[0]!.clientX - from.x)
    if (!distance.value && (down <= 0 || aside > down)) {
      // The finger scrolls or swipes: this touch is none of ours.
      if (down < -4 || aside > 4) from = undefined
      return
    }
    distance.value = Math.max(0, Math.min(farthest, down / 2))
  }

  async function end() {
    if (!from) return
    from = undefined
    if (distance.value < triggerAt) {
      distance.value = 0
      return
    }
    refreshing.value = true
    distance.value = triggerAt
    await Promise.allSettled([
      ...page.runHooks('pullDown'),
      new Promise(resolve => setTimeout(resolve, shownAtLeast)),
    ])
    refreshing.value = false
    distance.value = 0
  }

  return { distance, refreshing, start, move, end }
}
