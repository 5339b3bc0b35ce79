import { host, hostInfo } from './bridge'

/**
 * Holds the entries that `localStorage` didn't accept because it is full or blocked. They last until the app is closed,
 * so the app works without storage. Null marks a removed entry.
 */
const unsavedEntries = new Map<string, string | null>()

/** Runs an action that may fail. Logs the error and returns undefined if it does. */
function attempt<T>(run: () => T): T | undefined {
  try {
    return run()
  } catch (error) {
    console.warn(error)
    return undefined
  }
}

/** Stores values as JSON. They are still there after the app has been restarted. */
export const storage = {
  get<T>(key: string): T | undefined {
    const json = unsavedEntries.has(key) ? unsavedEntries.get(key) : attempt(() => localStorage.getItem(key))
    return attempt(() => JSON.parse(json ?? 'null')) ?? undefined
  },
  set(key: string, value: unknown): void {
    const json = JSON.stringify(value)
    unsavedEntries.set(key, json)
    attempt(() => {
      localStorage.setItem(key, json)
      unsavedEntries.delete(key)
    })
  },
  remove(key: string): void {
    unsavedEntries.set(key, null)
    attempt(() => {
      localStorage.removeItem(key)
      unsavedEntries.delete(key)
    })
  },
  clear(): void {
    unsavedEntries.clear()
    attempt(() => localStorage.clear())
  },
}

/**
 * Stores secrets, such as the sign-in token, in the protected store of the phone. Reads from a copy in memory, and
 * sends each change to the native app at once.
 */
export const secureStorage = {
  get: (key: string): string => hostInfo.secure[key] ?? '',
  set(key: string, value: string): void {
    hostInfo.secure[key] = value
    void host.secureWrite({ key, value })
  },
  remove(key: string): void {
    delete hostInfo.secure[key]
    void host.secureWrite({ key, value: null })
  },
  clear(): void {
    for (const key of Object.keys(hostInfo.secure)) secureStorage.remove(key)
  },
}
