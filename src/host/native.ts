/** The way to a host: the native app's message bridge, or what a browser does in its place. */
export interface Channel {
  call(command: string, options: unknown): Promise<unknown>
  tell(event: string, payload: unknown): void
}

interface NativeWindow {
  /** Android: an object that the host adds to the web view. */
  nativeHost?: { postMessage(message: string): void }
  /** iOS: a script message handler named nativeHost. */
  webkit?: { messageHandlers?: { nativeHost?: { postMessage(message: string): void } } }
  /** The host calls this with each answer and each event. */
  receiveFromHost?: (message: string | HostMessage) => void
}

type HostMessage = { id: number; result?: unknown; error?: string } | { event: string; payload?: unknown }

/** Commands that a host answers at once. Others wait for the user, the network or much work, `start` for a slow phone. */
const quick = /^(closeSplash|lock|leave|show|statusBar|secure|copy|vibrate|networkType|webView)/
const quickLimit = 10_000
const longLimit = 30 * 60_000

/** The bridge to the native app that shows this web view; undefined in a browser. */
export function nativeChannel(
  receive: (event: string, payload: unknown) => void,
): Promise<Channel> | undefined {
  const native = window as NativeWindow
  const port = native.nativeHost ?? native.webkit?.messageHandlers?.nativeHost
  if (!port) return undefined

  const waiting = new Map<number, (message: { result?: unknown; error?: string }) => void>()
  let count = 0

  native.receiveFromHost = raw => {
    const message = typeof raw === 'string' ? (JSON.parse(raw) as HostMessage) : raw
    if ('event' in message) receive(message.event, message.payload)
    else waiting.get(message.id)?.(message)
  }

  return Promise.resolve({
    call: (command, options) =>
      new Promise((resolve, reject) => {
        const id = ++count
        const limit = quick.test(command) ? quickLimit : longLimit
        const late = setTimeout(() => settle({ error: `${command}: no answer` }), limit)
        const settle = ({ result, error }: { result?: unknown; error?: string }) => {
          clearTimeout(late)
          waiting.delete(id)
          if (error === undefined) resolve(result)
          else reject(new Error(error))
        }
        waiting.set(id, settle)
        port.postMessage(JSON.stringify({ id, command, options }))
      }),
    tell: (event, payload) => port.postMessage(JSON.stringify({ event, payload })),
  })
}
