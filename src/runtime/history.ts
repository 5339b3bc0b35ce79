import type { Page } from './page'

/**
 * What the browser's history stores for each opened page. Each page has its own history entry, so that the browser's
 * back button does the same as the back button of the title bar.
 *
 * The address contains the route of a page but not its query, because queries contain codes and tokens.
 */
interface HistoryState {
  index: number
  /** The query of the page. Stored in development only, so that a screen still has its query after a reload. */
  search?: string
}

/** Index of the history entry for the bottom page. Entries before it belong to an earlier run of the app. */
let bottomIndex = 0
/** Level of the top page in the stack: 0 is the bottom page. */
let topLevel = 0
/** The highest level that has a history entry. */
let lastEntryLevel = 0
/** Set while the app itself moves through the history; called when the browser has arrived. */
let onArrived: (() => void) | undefined

const getHistoryState = () => history.state as HistoryState | null
/** The level of the page whose history entry the browser currently shows. */
const getHistoryLevel = () => (getHistoryState()?.index ?? bottomIndex) - bottomIndex

/**
 * Connects the app to the browser's history, and returns the URL in the browser's address, with which the app starts.
 * After a reload it returns "", because the query of that screen is lost and there is no screen to go back to.
 *
 * `onUserBack` is called each time the user presses the browser's back button. The browser then skips all entries
 * that were added without a tap of the user, but `onUserBack` is called only once.
 */
export function startHistory(onUserBack: () => void): string {
  const previousState = getHistoryState()
  // In development the history also stores the query, so that the screen can open again after a reload.
  const hasLostQuery = !!previousState && !import.meta.env.DEV
  // The address ends with "#/route?query".
  const [, route = '', search = previousState?.search ?? ''] = /^#?([^?]*)(\?.*)?$/.exec(location.hash) ?? []
  bottomIndex = previousState?.index ?? 0
  addEventListener('popstate', () => onHistoryChange(onUserBack))
  return hasLostQuery ? '' : route + search
}

/** Called when the browser shows another history entry, because either the user or the app has changed it. */
function onHistoryChange(onUserBack: () => void): void {
  const level = getHistoryLevel()
  if (onArrived) {
    onArrived()
  } else if (!getHistoryState() || level < 0) {
    // The user has typed an address or reached an entry of an earlier run: start the app again with this address.
    location.reload()
  } else if (level < topLevel) {
    onUserBack()
  } else if (level > topLevel) {
    // The browser's forward button can't open a closed screen again: return to the entry of the top screen.
    void moveInHistory(topLevel - level)
  }
}

/**
 * Makes the browser's history match the stack of pages. Called after every change of the stack. Also called when a
 * screen has prevented the user from going back, because the browser has already gone back by one entry.
 */
export async function syncHistory(stack: Page[]): Promise<void> {
  topLevel = stack.length - 1
  // If there is already an entry for the level of the top page, go to that entry.
  if (getHistoryLevel() !== topLevel && topLevel <= lastEntryLevel)
    await moveInHistory(topLevel - getHistoryLevel())
  // The entry may belong to a page that has closed: write the current page into it.
  if (getHistoryLevel() >= topLevel) writeEntry('replaceState', topLevel, stack)
  // Add the missing entries, one for each page.
  while (getHistoryLevel() < topLevel) writeEntry('pushState', getHistoryLevel() + 1, stack)
}

/**
 * Writes the history entry of one page: "replaceState" changes the current entry, "pushState" adds a new one. `level`
 * is the page's position in the stack.
 */
function writeEntry(method: 'pushState' | 'replaceState', level: number, stack: Page[]): void {
  const page = stack[level]!
  const state: HistoryState = { index: bottomIndex + level }
  if (import.meta.env.DEV) {
    state.search = `?${new URLSearchParams(page.query)}`.replaceAll('+', '%20')
  }
  history[method](state, '', `#/${page.route}`)
  if (method === 'pushState') lastEntryLevel = level
}

/**
 * Goes back or forward in the browser's history; a negative number of steps goes back. Resolves when the browser has
 * arrived, or after one second.
 */
function moveInHistory(steps: number): Promise<void> {
  return new Promise(resolve => {
    onArrived = () => {
      clearTimeout(timeout)
      onArrived = undefined
      resolve()
    }
    const timeout = setTimeout(onArrived, 1000)
    history.go(steps)
  })
}
