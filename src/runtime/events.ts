import { onScopeDispose } from 'vue'
import { usePage, type Page } from './page'

/**
 * The events of the app: names and types of their arguments. Each module declares its own events in its own folder:
 *
 *     declare module '@/runtime' {
 *       interface AppEvents { onCarListRefresh: [] }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}

type EventName = keyof AppEvents
type Handler = (...values: never[]) => void

const listeners = new Map<string, Set<{ handler: Handler; page?: Page }>>()

/**
 * Registers a handler and returns a function that removes it. `page` is the screen that listens; `emit` skips it
 * while it is closing.
 */
function addListener(name: string, handler: Handler, page?: Page): () => void {
  const listener = { handler, page }
  const eventListeners = listeners.get(name) ?? new Set()
  listeners.set(name, eventListeners.add(listener))
  return () => eventListeners.delete(listener)
}

/** Listens to an event until the returned function is called. Components call `useEvent` instead. */
export function onEvent<N extends EventName>(
  name: N,
  handler: (...values: AppEvents[N]) => void,
): () => void {
  return addListener(name, handler as Handler)
}

/** Listens to one or several events until the calling component is unmounted. */
export function useEvent<N extends EventName>(
  names: N | readonly N[],
  handler: (...values: AppEvents[N]) => void,
): void {
  const page = usePage()
  for (const name of [names].flat() as N[]) {
    onScopeDispose(addListener(name, handler as Handler, page))
  }
}

/**
 * Calls `reload` when one of the events is sent. If a save sends several of them at the same time, reloads only once.
 */
export function useRefresh(names: readonly EventName[] = [], reload: () => unknown): void {
  let hasJustReloaded = false
  useEvent(names, () => {
    if (hasJustReloaded) return
    hasJustReloaded = true
    queueMicrotask(() => (hasJustReloaded = false))
    void reload()
  })
}

/**
 * Sends an event to all listeners, also on screens that are covered. Skips screens that are closing: a screen on
 * which the user has just deleted a record must not load that record again.
 */
export function emit<N extends EventName>(name: N, ...values: AppEvents[N]): void {
  for (const { handler, page } of [...(listeners.get(name) ?? [])]) {
    if (!page?.state.isClosing) callHandler(handler, values)
  }
}

/**
 * Sends what the user has chosen on a picker to the screen that needs it. This is the nearest screen in the picker's
 * opener chain that listens to the event. Also works if the user has already left the picker.
 */
export function emitToOpener<N extends EventName>(page: Page, name: N, ...values: AppEvents[N]): void {
  const eventListeners = [...(listeners.get(name) ?? [])]
  const receiver = page.openerChain.findLast(opener =>
    eventListeners.some(listener => listener.page === opener),
  )
  if (!receiver) return
  for (const listener of eventListeners) {
    if (listener.page === receiver) callHandler(listener.handler, values)
  }
}

/** Logs an error of the handler instead of throwing it, so that the other listeners still receive the event. */
function callHandler(handler: Handler, values: unknown[]): void {
  try {
    handler(...(values as never[]))
  } catch (error) {
    console.error(error)
  }
}
