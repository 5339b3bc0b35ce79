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
let arrived: (() => void) | undefined

const here = () => history.state as Place | null
const level = () => (here()?.index ?? base) - base

/**
 * Gives the address to start with: none after a reload, which leaves a screen without what it was opened with and
 * without a way back. `userMoved` hears the level to which the browser's buttons led.
 */
export function startHistory(userMoved: (level: number) => void): string {
  const [, route = '', search = here()?.search ?? ''] = /^#?([^?]*)(\?.*)?$/.exec(location.hash) ?? []
  const isReload = !!here() && !import.meta.env.DEV
  base = here()?.index ?? 0
  addEventListener('popstate', () => {
    if (arrived) arrived()
    // A typed address, or an entry of an earlier run: start afresh there.
    else if (!here() || level() < 0) location.reload()
    else userMoved(level())
  })
  return isReload ? '' : route + search
}

/** Called after every move. `restore`: the user moved in the history, but the stack stays as it is. */
export async function mirrorHistory(stack: Page[], restore = false): Promise<void> {
  const target = stack.length - 1
  if (level() > target || (restore && level() !== target)) await travel(target - level())
  if (level() >= target) write('replaceState', target, stack)
  while (level() < target) write('pushState', level() + 1, stack)
}

function write(how: 'pushState' | 'replaceState', at: number, stack: Page[]): void {
  const page = stack[at]!
  const state: Place = { index: base + at }
  if (import.meta.env.DEV) {
    state.search = `?${new URLSearchParams(page.query)}`.replaceAll('+', '%20')
  }
  history[how](state, '', `#/${page.route}`)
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
