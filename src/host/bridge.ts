import { dispatchHostEvent } from './events'
import { createNativeBridge, type HostBridge } from './native'
import type { ClientEvents, HostCommands, HostInfo } from './types'

let bridge: Promise<HostBridge> | undefined

/**
 * Connects to the native app. In a browser, connects to the code that replaces it. Later calls return the same
 * connection.
 */
function getBridge(): Promise<HostBridge> {
  bridge ??= createNativeBridge(dispatchHostEvent) ?? loadBrowserBridge()
  return bridge
}

/**
 * Loads the code that replaces the native app in a browser. Throws an error in a production build that uses a real
 * server, because a browser only simulates payments.
 */
async function loadBrowserBridge(): Promise<HostBridge> {
  const usesRealServer = import.meta.env.PROD && import.meta.env.VITE_BASE_URL
  if (usesRealServer) throw new Error('no nativeHost: the native app adds it before the package loads')
  const { createBrowserBridge } = await import('./browser')
  return createBrowserBridge(dispatchHostEvent)
}

/** The commands of the native app as functions that return promises. */
export type Host = {
  [N in keyof HostCommands]: (...options: Parameters<HostCommands[N]>) => Promise<ReturnType<HostCommands[N]>>
}
/** Sends commands to the native app. Each command is a method whose promise rejects when the command fails. */
export const host = new Proxy({} as Host, {
  get: (_, command: string) => async (options?: unknown) => (await getBridge()).call(command, options),
})

/** Sends an event to the native app, which doesn't respond to it. */
export function notifyHost<E extends keyof ClientEvents>(
  event: E,
  ...payload: ClientEvents[E] extends undefined ? [] : [ClientEvents[E]]
): void {
  void getBridge().then(bridge => bridge.notify(event, payload[0]))
}

/** Facts about the phone and the native app. They don't change while the app runs. Set by `startHost`. */
export let hostInfo: HostInfo

/** Loads `hostInfo`. Must have finished before the first screen is shown and the first request is sent. */
export async function startHost(): Promise<void> {
  hostInfo = await host.start()
}
