import { getSetting, setSetting } from '@/shared/services/settings'

interface Remembered<T> {
  value: T
  /** Milliseconds since the epoch. */
  at: number
}

/** Keeps the last answers of a service on the device, to show them with their time while there is no network. */
export function createAnswerMemory<T>(name: string, most: number) {
  const readAll = () => getSetting<Record<string, Remembered<T>>>(name, {})
  return {
    get: (key: string): Remembered<T> | null => {
      const all = readAll()
      return Object.hasOwn(all, key) ? (all[key] ?? null) : null
    },
    set(key: string, value: T): void {
      const { [key]: _, ...others } = readAll()
      const kept = Object.entries(others).slice(1 - most)
      setSetting(name, Object.fromEntries([...kept, [key, { value, at: Date.now() }]]))
    },
  }
}
