import type { Page } from './page'

/**
 * What the browser's history stores for each page of the stack. With one history entry for each page, the browser's
 * back button and the swipe of a phone do the same as the back button of the title bar. The address contains the
 * route of a page but not its query, because queries contain codes and tokens.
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
 * Returns the URL of the first screen, taken from the browser's address. It is empty after a reload, because the
 * screen would have neither its query nor a screen to go back to. Calls `onUserBack` once for each press of the
 * browser's back button, even if the browser goes back by several entries: it skips those that were added without a
 * tap of the user.
 */
export function startHistory(onUserBack: () => void): string {
  const previousState = getHistoryState()
  const isReload = !!previousState && !import.meta.env.DEV
  // The address ends with "#/route?query".
  const [, route = '', search = previousState?.search ?? ''] = /^#?([^?]*)(\?.*)?$/.exec(location.hash) ?? []
  bottomIndex = previousState?.index ?? 0
  addEventListener('popstate', () => {
    const level = getHistoryLevel()
    if (onArrived) onArrived()
    // The user has typed an address or reached an entry of an earlier run: start the app again there.
    else if (!getHistoryState() || level < 0) location.reload()
    else if (level < topLevel) onUserBack()
    // The browser's forward button can't open a closed screen again: return to the entry of the top screen.
    else if (level > topLevel) void moveInHistory(topLevel - level)
  })
  return isReload ? '' : route + search
}

/**
 * Makes the browser's history match the stack. Called after every change of the stack, and when a screen has
 * prevented the user from going back, because the browser has then already left its entry.
 */
export async function syncHistory(stack: Page[]): Promise<void> {
  topLevel = stack.length - 1
  if (getHistoryLevel() !== topLevel && topLevel <= lastEntryLevel)
    await moveInHistory(topLevel - getHistoryLevel())
  if (getHistoryLevel() >= topLevel) writeEntry('replaceState', topLevel, stack)
  while (getHistoryLevel() < topLevel) writeEntry('pushState', getHistoryLevel() + 1, stack)
}

function writeEntry(method: 'pushState' | 'replaceState', level: number, stack: Page[]): void {
  const page = stack[level]!
  const state: HistoryState = { index: bottomIndex + level }
  if (import.meta.env.DEV) {
    state.search = `?${new URLSearchParams(page.query)}`.replaceAll('+', '%20')
  }
  history[method](state, '', `#/${page.route}`)
  if (method === 'pushState') lastEntryLevel = level
}

/** Goes through the browser's history, back if `steps` is negative. Waits for the browser, but at most one second. */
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
