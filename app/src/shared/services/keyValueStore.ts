import { type IDBPDatabase, openDB } from 'idb'
import { isNativePlatform, loadPlugin } from './native'
import { registerDatabaseCloser, storageNames } from './storageNames'

/**
 * Mirrors small interface values, so that they outlive a cleared local storage. In the phone shell its own
 * preferences keep them. Failures reach the caller, which goes on without the mirror.
 */
interface KeyValueStore {
  getItem: (key: string) => Promise<string | null>
  setItem: (key: string, text: string) => Promise<void>
  removeItem: (key: string) => Promise<void>
}

interface PreferencesPlugin {
  get: (options: { key: string }) => Promise<{ value: string | null }>
  set: (options: { key: string; value: string }) => Promise<void>
  remove: (options: { key: string }) => Promise<void>
}

const name = storageNames.databases.keyValues
const table = 'values'
let opening: Promise<IDBPDatabase> | undefined

function database(): Promise<IDBPDatabase> {
  opening ??= openDB(name, 1, {
    upgrade: (db) => void db.createObjectStore(table),
    blocking: () => void close(),
    terminated: () => {
      opening = undefined
    },
  }).catch((error) => {
    opening = undefined
    throw error
  })
  return opening
}

async function close() {
  const open = opening
  opening = undefined
  ;(await open)?.close()
}
registerDatabaseCloser(name, close)

const inBrowser: KeyValueStore = {
  async getItem(key) {
    const value: unknown = await (await database()).get(table, key)
    return typeof value === 'string' ? value : null
  },
  async setItem(key, text) {
    await (await database()).put(table, text, key)
  },
  async removeItem(key) {
    await (await database()).delete(table, key)
  },
}

let chosen: Promise<KeyValueStore> | undefined

async function choose(): Promise<KeyValueStore> {
  const preferences = isNativePlatform() ? await loadPlugin<PreferencesPlugin>('Preferences') : null
  if (!preferences) return inBrowser
  return {
    getItem: async (key) => (await preferences.get({ key })).value,
    setItem: (key, value) => preferences.set({ key, value }),
    removeItem: (key) => preferences.remove({ key }),
  }
}

const store = () => (chosen ??= choose())

export const keyValueStore: KeyValueStore = {
  getItem: async (key) => (await store()).getItem(key),
  setItem: async (key, text) => (await store()).setItem(key, text),
  removeItem: async (key) => (await store()).removeItem(key),
}
