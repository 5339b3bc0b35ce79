import { host, hostInfo } from '.'

/** Values that outlive a restart, kept as JSON. A full or refused storage never stops the app. */
export const storage = {
  get<T>(key: string): T | undefined {
    try {
      return JSON.parse(localStorage.getItem(key) ?? 'null') ?? undefined
    } catch {
      return undefined
    }
  },
  set(key: string, value: unknown): void {
    try {
      localStorage.setItem(key, JSON.stringify(value))
    } catch (error) {
      console.error(error)
    }
  },
  remove(key: string): void {
    localStorage.removeItem(key)
  },
  clear(): void {
    localStorage.clear()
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
