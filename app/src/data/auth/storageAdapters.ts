import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'

/** What the backend's client keeps its session in. A storage that fails never breaks it: at worst, people sign in again. */
export interface StorageAdapter {
  getItem: (key: string) => Promise<string | null>
  setItem: (key: string, value: string) => Promise<void>
  removeItem: (key: string) => Promise<void>
}

interface TokenSchema extends DBSchema {
  tokens: { key: string; value: string }
}

const database = createDatabase<TokenSchema>(storageNames.databases.session, 1, (upgraded) => {
  upgraded.createObjectStore('tokens')
})

const attempt = async <T>(work: () => T | Promise<T>): Promise<T | null> => {
  try {
    return await work()
  } catch {
    return null
  }
}

const putToken = async (key: string, value: string) =>
  (await attempt(async () => (await database.open()).put('tokens', value, key))) !== null

/** Where the browser keeps nothing at all, a session lasts until the page closes. */
const unkept = new Map<string, string>()

/**
 * A database, since some browsers empty local storage after a week without a visit. Where it fails, local storage
 * stands in. What lies there is therefore newer, or from an older version, and is read first.
 */
export const durableStorage: StorageAdapter = {
  async getItem(key) {
    const local = await attempt(() => localStorage.getItem(key))
    if (local === null) {
      const kept = await attempt(async () => (await database.open()).get('tokens', key))
      return unkept.get(key) ?? kept ?? null
    }
    if (await putToken(key, local)) await attempt(() => localStorage.removeItem(key))
    return local
  },
  async setItem(key, value) {
    unkept.delete(key)
    if (await putToken(key, value)) return void (await attempt(() => localStorage.removeItem(key)))
    try {
      localStorage.setItem(key, value)
    } catch {
      unkept.set(key, value)
    }
  },
  async removeItem(key) {
    unkept.delete(key)
    await attempt(() => localStorage.removeItem(key))
    await attempt(async () => (await database.open()).delete('tokens', key))
  },
}

const memory = new Map<string, string>()

/** Lives as long as the tab. */
export const ephemeralStorage: StorageAdapter = {
  async getItem(key) {
    try {
      return sessionStorage.getItem(key)
    } catch {
      return memory.get(key) ?? null
    }
  },
  async setItem(key, value) {
    memory.set(key, value)
    await attempt(() => sessionStorage.setItem(key, value))
  },
  async removeItem(key) {
    memory.delete(key)
    await attempt(() => sessionStorage.removeItem(key))
  },
}
