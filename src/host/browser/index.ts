import type { Channel } from '../native'
import type { Host, HostInfo } from '../types'

/**
 * A desktop browser in the place of the native host. What a browser can do is done; the rest is only noted.
 * Tests read `window.hostCalls` and put their own answers into `window.hostAnswers`.
 */
interface TestWindow {
  hostCalls: { name: string; options: unknown }[]
  hostAnswers: Record<string, unknown>
  /** Sends an event as the native host would. */
  hostEvent: (event: string, payload?: unknown) => void
}

const secureKeys = 'secure:'

const commands: Partial<Host> = {
  async start(): Promise<HostInfo> {
    const secure: Record<string, string> = {}
    for (const [key, value] of Object.entries(sessionStorage)) {
      if (key.startsWith(secureKeys)) secure[key.slice(secureKeys.length)] = value as string
    }
    return {
      platform: /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android',
      hostVersion: '1.4.2',
      hostPackageName: 'browser',
      statusBarHeight: 0,
      deviceId: 'browser',
      deviceBrand: 'browser',
      deviceModel: 'browser',
      osName: 'browser',
      osVersion: '1',
      secure,
    }
  },
  /** Lives for the tab only: a desktop browser has no protected store. */
  async secureWrite({ key, value }) {
    if (value === null) sessionStorage.removeItem(secureKeys + key)
    else sessionStorage.setItem(secureKeys + key, value)
  },
}

export function browserChannel(receive: (event: string, payload: unknown) => void): Channel {
  const test = window as unknown as TestWindow
  test.hostCalls = []
  test.hostAnswers ??= {}
  test.hostEvent = receive
  document.addEventListener('visibilitychange', () =>
    receive(document.hidden ? 'app_hide' : 'app_show', undefined),
  )
  return {
    async call(name, options) {
      test.hostCalls.push({ name, options })
      if (name in test.hostAnswers) return test.hostAnswers[name]
      return (commands as Record<string, (options: unknown) => unknown>)[name]?.(options)
    },
    tell: (name, payload) => void test.hostCalls.push({ name, options: payload }),
  }
}
