import { createTapGuard, doubleTapMs } from '@/runtime'

/** After an ignored tap, further taps are ignored for this time too. */
const repeatedTapMs = 300
let lastIgnoredTapTime = -Infinity

/**
 * Ignores a tap on a sheet that is already closing. If the user taps twice on a button, the first tap closes the sheet,
 * and the second one must not press another button.
 */
export function blockLateTap(event: Event): void {
  lastIgnoredTapTime = event.timeStamp
  event.stopImmediatePropagation()
}

/**
 * Ignores a tap that quickly follows an ignored tap on a closing sheet. The sheet may have disappeared in the meantime,
 * and the tap would press a button of the screen below.
 */
function blockRepeatedTap(event: Event): void {
  if (event.timeStamp - lastIgnoredTapTime < repeatedTapMs) blockLateTap(event)
}
addEventListener('click', blockRepeatedTap, true)

const formButtonGuard = createTapGuard(doubleTapMs)

/**
 * True for half a second after a sheet was closed. The buttons at the bottom of forms ignore taps during this time: if
 * the user taps twice on the last option of a sheet, the second tap would press the form's button at the same place.
 */
export const isSheetJustClosed = formButtonGuard.ignoresTaps

/** Every sheet calls this function when it closes. `isSheetJustClosed` is true for the next half second. */
export const markSheetClosed = formButtonGuard.ignoreTaps
