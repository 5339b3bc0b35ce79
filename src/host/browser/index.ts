import type { HostBridge } from '../native'
import type { Host } from '..'
import { fileCommands } from './files'
import { phoneCommands } from './phone'
import { createWebViewCommands } from './webViews'
import './browser.css'

/**
 * A browser in the place of the native host. What a browser can do is done, the rest is only noted. Tests read
 * `window.hostCalls` and put their own answers into `window.hostAnswers`.
 */
interface TestWindow {
  hostCalls: { name: string; options: unknown }[]
  hostAnswers: Record<string, unknown>
  /** Sends an event as the native host would. */
  hostEvent: (event: string, payload?: unknown) => void
}

/** Fields whose values the secure store guards: no log holds them. */
const secrets: Record<string, string> = { secureWrite: 'value', toAuctionDetection20: 'appSecret' }

export function createBrowserBridge(receive: (event: string, payload: unknown) => void): HostBridge {
  const commands: Partial<Host> = { ...phoneCommands, ...fileCommands, ...createWebViewCommands(receive) }
  const test = window as unknown as TestWindow
  test.hostCalls = []
  test.hostAnswers ??= {}
  test.hostEvent = receive
  document.addEventListener('visibilitychange', () =>
    receive(document.hidden ? 'app_hide' : 'app_show', undefined),
  )
  return {
    async call(name, options) {
      const secret = secrets[name]
      test.hostCalls.push({
        name,
        options: secret ? { ...(options as object), [secret]: undefined } : options,
      })
      if (name in test.hostAnswers) return test.hostAnswers[name]
      return (commands as Record<string, (options: unknown) => unknown>)[name]?.(options)
    },
    notify: (name, payload) => void test.hostCalls.push({ name, options: payload }),
  }
}
