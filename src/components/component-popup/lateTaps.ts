import { ref } from 'vue'
import { tapPause } from '@/runtime'

/** So soon after a late tap, in ms, the next one belongs to it. */
const soon = 300
let last = -Infinity

/** A tap on a closing sheet comes too late. It ends here, and so do quick ones after it, which would go through. */
export function endLateTap(event: Event): void {
  last = event.timeStamp
  event.stopImmediatePropagation()
}
addEventListener('click', event => event.timeStamp - last < soon && endLateTap(event), true)

/** A sheet has just been answered: a second tap there is not meant for the button that lies below. */
export const isJustAnswered = ref(false)
let end: ReturnType<typeof setTimeout>
export function endAnswer(): void {
  isJustAnswered.value = true
  clearTimeout(end)
  end = setTimeout(() => (isJustAnswered.value = false), tapPause)
}
