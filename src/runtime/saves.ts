import type { Page } from './page'

/** The saves that have not ended yet, including those of screens that the user has left. */
const runningSaves = new Set<{ page: Page; blocksLeaving: boolean }>()
let finishedSaveCount = 0

/**
 * Marks a save as running until the returned function is called. With `blocksLeaving` the user can't go back in the
 * meantime: for saves that must not be sent twice.
 */
export function beginSave(page: Page, blocksLeaving: boolean): () => void {
  const save = { page, blocksLeaving }
  runningSaves.add(save)
  return () => {
    if (runningSaves.delete(save)) finishedSaveCount++
  }
}

/** The number of saves that have ended since the start of the app. If it has changed, loaded data may be outdated. */
export const countFinishedSaves = () => finishedSaveCount

const lateSaveHandlers = new Set<() => void>()

/**
 * Calls the handler when a save ends after the user has left its screen. The screen that is now on top has then
 * loaded its data too early and must reload. Returns a function that removes the handler.
 */
export function onLateSave(handler: () => void): () => void {
  lateSaveHandlers.add(handler)
  return () => lateSaveHandlers.delete(handler)
}
export const notifyLateSave = () => lateSaveHandlers.forEach(handler => handler())

/** Whether a save of the page is running; without a page, whether any save is. A restart of the app would abort it. */
export const isSaving = (page?: Page) => [...runningSaves].some(save => !page || save.page === page)
export const isLeavingBlocked = (page: Page) =>
  [...runningSaves].some(save => save.page === page && save.blocksLeaving)
