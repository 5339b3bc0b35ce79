import type { Page } from './page'

/** Saves on their way, those of screens that were left included. */
const underWay = new Set<{ page: Page; blocksLeaving: boolean }>()
let ended = 0

/**
 * Tells that a save is on its way, until the function that it gives is called. One that `keeps` the user, since it must
 * not happen twice, holds the phone's back key for so long.
 */
export function beginSave(page: Page, blocksLeaving: boolean): () => void {
  const save = { page, blocksLeaving }
  underWay.add(save)
  return () => {
    if (underWay.delete(save)) ended++
  }
}

/** How many saves have ended: what was loaded when there were fewer may show a former state. */
export const countFinishedSaves = () => ended

const waiting = new Set<() => void>()
/** Hears of saves whose screen the user has left before they ended: whoever shows again by then has looked too early. */
export function onLateSave(handler: () => void): () => void {
  waiting.add(handler)
  return () => waiting.delete(handler)
}
export const notifyLateSave = () => waiting.forEach(handler => handler())

/** Whether a save of the screen is on its way; without one, any: it would be cut off if the app began anew. */
export const isSaving = (page?: Page) => [...underWay].some(save => !page || save.page === page)
export const isLeavingBlocked = (page: Page) =>
  [...underWay].some(save => save.page === page && save.blocksLeaving)
