import type { Host } from '../bridge'
import type { HostBridge } from '../native'
import { fileCommands } from './files'
import { phoneCommands } from './phone'
import { createWebViewCommands } from './webViews'
import './browser.css'

/** Tests and developers control the replacement of the native app by these fields of `window`. */
interface TestWindow {
  /** All commands and events that the client has sent. */
  hostCalls: { name: string; options: unknown }[]
  /** Results that a test has set, by command. A command with such a result isn't carried out. */
  hostResults: Record<string, unknown>
  /** Sends an event to the client, as the native app would. */
  hostEvent: (event: string, payload?: unknown) => void
}

/** The options that contain a secret, by command. `hostCalls` leaves them out, because no log may contain secrets. */
const secretOptions: Record<string, string> = { secureWrite: 'value', toAuctionDetection20: 'appSecret' }

/** Returns the options of a command without the secret that they may contain. */
function withoutSecret(command: string, options: unknown): unknown {
  const secretOption = secretOptions[command]
  return secretOption ? { ...(options as object), [secretOption]: undefined } : options
}

/**
 * Replaces the native app in a browser. Carries out the commands that a browser supports. All other commands are only
 * recorded in `window.hostCalls`.
 */
export function createBrowserBridge(onEvent: (event: string, payload: unknown) => void): HostBridge {
  const commands: Partial<Host> = { ...phoneCommands, ...fileCommands, ...createWebViewCommands(onEvent) }
  const testWindow = window as unknown as TestWindow
  testWindow.hostCalls = []
  testWindow.hostResults ??= {}
  testWindow.hostEvent = onEvent
  document.addEventListener('visibilitychange', () =>
    onEvent(document.hidden ? 'app_hide' : 'app_show', undefined),
  )
  return {
    /**
     * Records a command and carries it out. If a test has set a result for this command, returns that result instead.
     */
    async call(name, options) {
      testWindow.hostCalls.push({ name, options: withoutSecret(name, options) })
      if (name in testWindow.hostResults) return testWindow.hostResults[name]
      return (commands as Record<string, (options: unknown) => unknown>)[name]?.(options)
    },
    notify: (name, payload) => void testWindow.hostCalls.push({ name, options: payload }),
  }
}
