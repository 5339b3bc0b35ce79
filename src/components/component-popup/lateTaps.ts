import { ref } from 'vue'
import { doubleTapMs } from '@/runtime'

/** So soon after a late tap, in ms, the next one belongs to it. */
const soon = 300
let last = -Infinity

/** A tap on a closing sheet comes too late. It ends here, and so do quick ones after it, which would go through. */
export function blockLateTap(event: Event): void {
  last = event.timeStamp
  event.stopImmediatePropagation()
}
addEventListener('click', event => event.timeStamp - last < soon && blockLateTap(event), true)

/** A sheet has just been answered: a second tap there is not meant for the button that lies below. */
export const isSheetJustClosed = ref(false)
let end: ReturnType<typeof setTimeout>
export function markSheetClosed(): void {
  isSheetJustClosed.value = true
  clearTimeout(end)
  end = setTimeout(() => (isSheetJustClosed.value = false), doubleTapMs)
}
