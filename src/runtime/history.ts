import type { Page } from './page'

/**
 * Keeps the browser's history in step with the stack of pages, so that its back button, and the swipe of a
 * phone, do what the title bar's back button does. The address shows routes without their queries, since
 * those carry codes and tokens.
 */
interface Place {
  index: number
  /** Kept in development only: a reloaded screen finds its query again. */
  search?: string
}

/** Index of the bottom page: entries before it belong to an earlier run. */
let base = 0
/** The level at which the stack stands, and the last one for which there is an entry. */
let present = 0
let last = 0
let arrived: (() => void) | undefined

const here = () => history.state as Place | null
const level = () => (here()?.index ?? base) - base

/**
 * Gives the address to start with: none after a reload, which leaves a screen without what it was opened with and
 * without a way back. `userBack` hears of the browser's back button: one press is one step, however many entries the
 * browser skipped because they had come without a touch.
 */
export function startHistory(userBack: () => void): string {
  const [, route = '', search = here()?.search ?? ''] = /^#?([^?]*)(\?.*)?$/.exec(location.hash) ?? []
  const isReload = !!here() && !import.meta.env.DEV
  base = here()?.index ?? 0
  addEventListener('popstate', () => {
    if (arrived) arrived()
    // A typed address, or an entry of an earlier run: start afresh there.
    else if (!here() || level() < 0) location.reload()
    else if (level() < present) userBack()
    else if (level() > present) void travel(present - level())
  })
  return isReload ? '' : route + search
}

/** Called after every move, and when the user's way back was held. */
export async function syncHistory(stack: Page[]): Promise<void> {
  present = stack.length - 1
  if (level() !== present && present <= last) await travel(present - level())
  if (level() >= present) write('replaceState', present, stack)
  while (level() < present) write('pushState', level() + 1, stack)
}

function write(how: 'pushState' | 'replaceState', at: number, stack: Page[]): void {
  const page = stack[at]!
  const state: Place = { index: base + at }
  if (import.meta.env.DEV) {
    state.search = `?${new URLSearchParams(page.query)}`.replaceAll('+', '%20')
  }
  history[how](state, '', `#/${page.route}`)
  if (how === 'pushState') last = at
}

function travel(steps: number): Promise<void> {
  return new Promise(resolve => {
    arrived = () => {
      clearTimeout(late)
      arrived = undefined
      resolve()
    }
    const late = setTimeout(arrived, 1000)
    history.go(steps)
  })
}
