import { onScopeDispose } from 'vue'
import { usePage, type Page } from './page'

/**
 * App-wide events: name and arguments. Each subject adds its own where it is at home:
 *
 *     declare module '@/runtime' {
 *       interface AppEvents { onCarListRefresh: [] }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}

type Name = keyof AppEvents
type Handler = (...values: never[]) => void

const listeners = new Map<string, Set<{ handler: Handler; page?: Page }>>()

function listen(name: string, handler: Handler, page?: Page): () => void {
  const entry = { handler, page }
  const heard = listeners.get(name) ?? new Set()
  listeners.set(name, heard.add(entry))
  return () => heard.delete(entry)
}

/** Listens for the whole run, or until the returned function is called. Screens use `useEvent`. */
export function onEvent<N extends Name>(name: N, handler: (...values: AppEvents[N]) => void): () => void {
  return listen(name, handler as Handler)
}

/** Listens as long as the calling component lives. */
export function useEvent<N extends Name>(
  names: N | readonly N[],
  handler: (...values: AppEvents[N]) => void,
): void {
  const page = usePage()
  for (const name of [names].flat() as N[]) {
    onScopeDispose(listen(name, handler as Handler, page))
  }
}

/** Loads anew on refresh events. Those of one moment, as a save sends them, are one. */
export function useRefresh(names: readonly Name[] = [], reload: () => unknown): void {
  let isHeard = false
  useEvent(names, () => {
    if (isHeard) return
    isHeard = true
    queueMicrotask(() => (isHeard = false))
    void reload()
  })
}

/**
 * Tells everybody who listens, covered screens included: the way of all refresh events. A screen that still slides away
 * has been left: it must not ask for the record that was removed on it.
 */
export function emit<N extends Name>(name: N, ...values: AppEvents[N]): void {
  for (const { handler, page } of [...(listeners.get(name) ?? [])])
    if (!page?.state.isClosing) call(handler, values)
}

/**
 * A picker's answer: reaches only the nearest screen that listens for it on the way to `page`, also when the user has
 * left the picker in the meantime.
 */
export function emitToOpener<N extends Name>(page: Page, name: N, ...values: AppEvents[N]): void {
  const heard = [...(listeners.get(name) ?? [])]
  const asker = page.openerChain.findLast(screen => heard.some(entry => entry.page === screen))
  for (const { handler, page: owner } of heard) if (owner === asker && asker) call(handler, values)
}

function call(handler: Handler, values: unknown[]): void {
  try {
    handler(...(values as never[]))
  } catch (error) {
    // One listener's fault must not keep the others from hearing the event.
    console.error(error)
  }
}
