import { host, hostInfo } from '.'

/** What the web view would not keep: a full or refused storage never stops the app, it runs from memory. */
const memory = new Map<string, string | null>()

function attempt<T>(run: () => T): T | undefined {
  try {
    return run()
  } catch (error) {
    console.warn(error)
    return undefined
  }
}

/** Values that outlive a restart, kept as JSON. */
export const storage = {
  get<T>(key: string): T | undefined {
    const text = memory.has(key) ? memory.get(key) : attempt(() => localStorage.getItem(key))
    return attempt(() => JSON.parse(text ?? 'null')) ?? undefined
  },
  set(key: string, value: unknown): void {
    const text = JSON.stringify(value)
    memory.set(key, text)
    attempt(() => {
      localStorage.setItem(key, text)
      memory.delete(key)
    })
  },
  remove(key: string): void {
    memory.set(key, null)
    attempt(() => {
      localStorage.removeItem(key)
      memory.delete(key)
    })
  },
  clear(): void {
    memory.clear()
    attempt(() => localStorage.clear())
  },
}

/** The system's protected store. Read from memory; each change goes to the host at once. */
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
