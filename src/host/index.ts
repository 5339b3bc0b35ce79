import { createNativeBridge, type HostBridge } from './native'
import type { ClientEvents, HostCommands, HostEvents, HostInfo } from './types'

export type * from './types'
export { openWebView, type WebView } from './webView'

type Handler = (payload: never) => void
const handlers = new Map<string, Set<Handler>>()

function receive(event: string, payload: unknown): void {
  for (const handler of [...(handlers.get(event) ?? [])]) handler(payload as never)
}

let channel: Promise<HostBridge> | undefined
const connect = () => (channel ??= createNativeBridge(receive) ?? loadBrowserBridge())

/** A browser stands in for the native app only beside the stand-in back end: what is paid here is not paid. */
async function loadBrowserBridge(): Promise<HostBridge> {
  if (import.meta.env.PROD && import.meta.env.VITE_BASE_URL)
    throw new Error('no nativeHost: the native app adds it before the package loads')
  return (await import('./browser')).createBrowserBridge(receive)
}

export type Host = {
  [N in keyof HostCommands]: (...options: Parameters<HostCommands[N]>) => Promise<ReturnType<HostCommands[N]>>
}
/** One method per command; each answers with a promise that fails when the host can't or won't. */
export const host = new Proxy({} as Host, {
  get: (_, command: string) => async (options?: unknown) => (await connect()).call(command, options),
})

/** Listens to the host until the returned function is called. */
export function onHostEvent<E extends keyof HostEvents>(event: E, handler: (payload: HostEvents[E]) => void) {
  const heard = handlers.get(event) ?? new Set()
  handlers.set(event, heard.add(handler as Handler))
  return () => void heard.delete(handler as Handler)
}

export function notifyHost<E extends keyof ClientEvents>(
  event: E,
  ...payload: ClientEvents[E] extends undefined ? [] : [ClientEvents[E]]
): void {
  void connect().then(it => it.notify(event, payload[0]))
}

/** What the host said of itself at the start. */
export let hostInfo: HostInfo

/** Everything that stays as it is for the run; awaited before the first screen and the first request. */
export async function startHost(): Promise<void> {
  hostInfo = await host.start()
}
