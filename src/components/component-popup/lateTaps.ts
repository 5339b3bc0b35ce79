import { createTapGuard, doubleTapMs } from '@/runtime'

/** A tap is also ignored if it follows an ignored tap within this time. */
const repeatedTapMs = 300
let lastIgnoredTapTime = -Infinity

/**
 * Ignores a tap on a sheet that is already closing. The user's previous tap has closed the sheet, so this one is the
 * second half of a double tap and must not press another button of the sheet.
 */
export function blockLateTap(event: Event): void {
  lastIgnoredTapTime = event.timeStamp
  event.stopImmediatePropagation()
}

/**
 * Ignores a tap that quickly follows an ignored tap on a closing sheet. The sheet may have disappeared by then, so
 * the tap would press something on the screen below it.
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

/** Sets `isSheetJustClosed` for half a second. Every sheet calls it when it closes. */
export const markSheetClosed = formButtonGuard.ignoreTaps
