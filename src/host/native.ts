/** Carries messages between the client and the native app. In a browser, `host/browser` replaces the native app. */
export interface HostBridge {
  call(command: string, options: unknown): Promise<unknown>
  notify(event: string, payload: unknown): void
}

interface NativeWindow {
  /** On Android the native app adds this object to the web view. */
  nativeHost?: { postMessage(message: string): void }
  /** On iOS the native app registers a script message handler named `nativeHost`. */
  webkit?: { messageHandlers?: { nativeHost?: { postMessage(message: string): void } } }
  /** The native app calls this function with each event and with the result of each command. */
  receiveFromHost?: (message: string | HostMessage) => void
}

interface CommandResult {
  result?: unknown
  error?: string | null
}

/** The result of a command, or an event. Some native apps send every field, and set the unused ones to null. */
type HostMessage = CommandResult & { id?: number | null; event?: string | null; payload?: unknown }

/**
 * Commands that the native app completes at once, and which therefore have a short timeout. Other commands wait for the
 * user, the network or a long task. `start` isn't listed because it may take long on a slow phone.
 */
const quickCommands = /^(closeSplash|lock|leave|show|statusBar|secure|copy|vibrate|networkType|webView)/
const quickTimeoutMs = 10_000
const longTimeoutMs = 30 * 60_000

/**
 * Options that contain web addresses, by command. Relative addresses are completed before they are sent, because the
 * native app doesn't know the address of the page.
 */
const urlOptions: Record<string, string[]> = { download: ['url'], share: ['href', 'imageUrl'] }

/** Completes a relative address. Skips data URLs: they can be so long that parsing one takes a second. */
function toAbsoluteUrl(url: string): string {
  if (url.startsWith('data:')) return url
  const link = document.createElement('a')
  link.href = url
  return link.href
}

/** Converts a command to the JSON text that is sent to the native app. Completes the web addresses in its options. */
function toCommandMessage(id: number, command: string, options: unknown): string {
  const urlNames = urlOptions[command] ?? []
  return JSON.stringify({ id, command, options }, (name, value) =>
    value && urlNames.includes(name) ? toAbsoluteUrl(value) : value,
  )
}

/** Connects to the native app that shows this web view. Returns undefined in a browser. */
export function createNativeBridge(
  onEvent: (event: string, payload: unknown) => void,
): Promise<HostBridge> | undefined {
  const nativeWindow = window as NativeWindow
  const port = nativeWindow.nativeHost ?? nativeWindow.webkit?.messageHandlers?.nativeHost
  if (!port) return undefined

  /** The commands that have no result yet, by id. The function returns a result to the caller of the command. */
  const pendingCalls = new Map<number | null | undefined, (result: CommandResult) => void>()
  let lastId = 0

  nativeWindow.receiveFromHost = rawMessage => {
    const message = typeof rawMessage === 'string' ? (JSON.parse(rawMessage) as HostMessage) : rawMessage
    if (message.event) onEvent(message.event, message.payload ?? undefined)
    else pendingCalls.get(message.id)?.(message)
  }

  /** Sends a command to the native app and waits for its result. */
  const call = (command: string, options: unknown) =>
    new Promise<unknown>((resolve, reject) => {
      const id = ++lastId
      const timeoutMs = quickCommands.test(command) ? quickTimeoutMs : longTimeoutMs
      const failWithoutResult = () => finishCall({ error: `${command}: no answer` })
      // `pay` has no timeout: the user may have paid and stay in the payment app for an hour. If the command failed in the
      // meantime, they would pay again.
      const timer = command === 'pay' ? undefined : setTimeout(failWithoutResult, timeoutMs)
      /** Passes the result or the error of the command to the caller. */
      const finishCall = ({ result, error }: CommandResult) => {
        clearTimeout(timer)
        pendingCalls.delete(id)
        if (typeof error === 'string') reject(new Error(error))
        else resolve(result)
      }
      pendingCalls.set(id, finishCall)
      port.postMessage(toCommandMessage(id, command, options))
    })

  return Promise.resolve({
    call,
    notify: (event, payload) => port.postMessage(JSON.stringify({ event, payload })),
  })
}
