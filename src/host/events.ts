import type { HostEvents } from './types'

type EventHandler = (payload: never) => void
const eventHandlers = new Map<string, Set<EventHandler>>()

/** Calls all handlers of an event that the native app has sent. */
export function dispatchHostEvent(event: string, payload: unknown): void {
  // A copy, because a handler may add or remove handlers while the event is handled.
  const handlers = [...(eventHandlers.get(event) ?? [])]
  for (const handler of handlers) handler(payload as never)
}

/** Listens to an event of the native app. Returns a function that removes the handler. */
export function onHostEvent<E extends keyof HostEvents>(event: E, handler: (payload: HostEvents[E]) => void) {
  const handlersOfEvent = eventHandlers.get(event) ?? new Set()
  handlersOfEvent.add(handler as EventHandler)
  eventHandlers.set(event, handlersOfEvent)
  return () => void handlersOfEvent.delete(handler as EventHandler)
}
