/** The way to a host: the native app's message bridge, or what a browser does in its place. */
export interface HostBridge {
  call(command: string, options: unknown): Promise<unknown>
  notify(event: string, payload: unknown): void
}

interface NativeWindow {
  /** Android: an object that the host adds to the web view. */
  nativeHost?: { postMessage(message: string): void }
  /** iOS: a script message handler named nativeHost. */
  webkit?: { messageHandlers?: { nativeHost?: { postMessage(message: string): void } } }
  /** The host calls this with each answer and each event. */
  receiveFromHost?: (message: string | HostMessage) => void
}

interface Answer {
  result?: unknown
  error?: string | null
}

/** An answer or an event. Some hosts write every field, as null where it has nothing to say. */
type HostMessage = Answer & { id?: number | null; event?: string | null; payload?: unknown }

/** Commands that a host answers at once. Others wait for the user, the network or much work, `start` for a slow phone. */
const quick = /^(closeSplash|lock|leave|show|statusBar|secure|copy|vibrate|networkType|webView)/
const quickLimit = 10_000
const longLimit = 30 * 60_000

/** Options that are web addresses. A native app has no page to which one without a host could belong. */
const addresses: Record<string, string[]> = { download: ['url'], share: ['href', 'imageUrl'] }
/** A drawn picture is whole, and so long that to read it as an address would take a second. */
const whole = (address: string) =>
  address.startsWith('data:') ? address : Object.assign(document.createElement('a'), { href: address }).href

/** The bridge to the native app that shows this web view; undefined in a browser. */
export function createNativeBridge(
  receive: (event: string, payload: unknown) => void,
): Promise<HostBridge> | undefined {
  const native = window as NativeWindow
  const port = native.nativeHost ?? native.webkit?.messageHandlers?.nativeHost
  if (!port) return undefined

  const waiting = new Map<number | null | undefined, (answer: Answer) => void>()
  let count = 0

  native.receiveFromHost = raw => {
    const message = typeof raw === 'string' ? (JSON.parse(raw) as HostMessage) : raw
    if (message.event) receive(message.event, message.payload ?? undefined)
    else waiting.get(message.id)?.(message)
  }

  return Promise.resolve({
    call: (command, options) =>
      new Promise((resolve, reject) => {
        const id = ++count
        const limit = quick.test(command) ? quickLimit : longLimit
        const late = setTimeout(() => settle({ error: `${command}: no answer` }), limit)
        const settle = ({ result, error }: Answer) => {
          clearTimeout(late)
          waiting.delete(id)
          if (typeof error === 'string') reject(new Error(error))
          else resolve(result)
        }
        waiting.set(id, settle)
        const complete = (name: string, value: string) =>
          value && addresses[command]?.includes(name) ? whole(value) : value
        port.postMessage(JSON.stringify({ id, command, options }, complete))
      }),
    notify: (event, payload) => port.postMessage(JSON.stringify({ event, payload })),
  })
}
