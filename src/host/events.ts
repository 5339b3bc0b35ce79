import type { HostEvents } from './types'

type EventHandler = (payload: never) => void
const eventHandlers = new Map<string, Set<EventHandler>>()

export function dispatchHostEvent(event: string, payload: unknown): void {
  for (const handler of [...(eventHandlers.get(event) ?? [])]) handler(payload as never)
}

/** Listens to an event of the native app. Returns a function that removes the handler. */
export function onHostEvent<E extends keyof HostEvents>(event: E, handler: (payload: HostEvents[E]) => void) {
  const handlersOfEvent = eventHandlers.get(event) ?? new Set()
  eventHandlers.set(event, handlersOfEvent.add(handler as EventHandler))
  return () => void handlersOfEvent.delete(handler as EventHandler)
}
