import { storageNames } from './storageNames'

/**
 * Small interface values in local storage. Blocked or full storage never breaks a caller:
 * reads give the fallback, writes answer false.
 */
const prefix = storageNames.localPrefix

export const appStorage = {
  get(key: string): string | null {
    try {
      return localStorage.getItem(prefix + key)
    } catch {
      return null
    }
  },
  set(key: string, text: string): boolean {
    try {
      localStorage.setItem(prefix + key, text)
      return true
    } catch {
      return false
    }
  },
  remove(key: string): void {
    try {
      localStorage.removeItem(prefix + key)
    } catch {
      // Nothing is stored where storage is blocked.
    }
  },
}

export function getSetting<T>(key: string, fallback: T): T {
  const text = appStorage.get(key)
  if (text === null) return fallback
  try {
    return JSON.parse(text) as T
  } catch {
    return fallback
  }
}

/** An empty value (undefined or null) removes the setting. */
export function setSetting(key: string, value: unknown): boolean {
  if (value === undefined || value === null) {
    appStorage.remove(key)
    return true
  }
  return appStorage.set(key, JSON.stringify(value))
}
