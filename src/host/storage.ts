import { host, hostInfo } from './bridge'

/**
 * Holds the entries that `localStorage` didn't accept because it is full or blocked. They last until the app is closed,
 * so the app works without storage. Null marks a removed entry.
 */
const unsavedEntries = new Map<string, string | null>()

/** Runs an action that may fail. If it fails, logs the error and returns undefined. */
function runOrLogError<T>(run: () => T): T | undefined {
  try {
    return run()
  } catch (error) {
    console.warn(error)
    return undefined
  }
}

/** Stores values as JSON. They are still there after the app has been restarted. */
export const storage = {
  /** Returns a stored value. Returns undefined if there is none or if it is damaged. */
  get<T>(key: string): T | undefined {
    const json = unsavedEntries.has(key)
      ? unsavedEntries.get(key)
      : runOrLogError(() => localStorage.getItem(key))
    return runOrLogError(() => JSON.parse(json ?? 'null')) ?? undefined
  },
  /** Stores a value. If the storage is full or blocked, keeps the value in memory until the app is closed. */
  set(key: string, value: unknown): void {
    const json = JSON.stringify(value)
    unsavedEntries.set(key, json)
    runOrLogError(() => {
      localStorage.setItem(key, json)
      unsavedEntries.delete(key)
    })
  },
  /** Removes a value. If the storage is blocked, remembers in memory that the value is removed. */
  remove(key: string): void {
    unsavedEntries.set(key, null)
    runOrLogError(() => {
      localStorage.removeItem(key)
      unsavedEntries.delete(key)
    })
  },
  /** Removes all values. */
  clear(): void {
    unsavedEntries.clear()
    runOrLogError(() => localStorage.clear())
  },
}

/**
 * Stores secrets, such as the sign-in token, in the protected store of the phone. Reads from a copy in memory, and
 * sends each change to the native app at once.
 */
export const secureStorage = {
  get: (key: string): string => hostInfo.secure[key] ?? '',
  /** Stores a secret in memory and in the protected store of the phone. */
  set(key: string, value: string): void {
    hostInfo.secure[key] = value
    void host.secureWrite({ key, value })
  },
  /** Removes a secret from memory and from the protected store of the phone. */
  remove(key: string): void {
    delete hostInfo.secure[key]
    void host.secureWrite({ key, value: null })
  },
  clear(): void {
    for (const key of Object.keys(hostInfo.secure)) secureStorage.remove(key)
  },
}
