import type { DBSchema } from 'idb'
import { createDatabase } from './database'
import { isNativePlatform, loadPlugin } from './native'
import { storageNames } from './storageNames'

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

interface ValuesSchema extends DBSchema {
  values: { key: string; value: unknown }
}

const database = createDatabase<ValuesSchema>(storageNames.databases.keyValues, 1, (upgraded) => {
  upgraded.createObjectStore('values')
})

const inBrowser: KeyValueStore = {
  async getItem(key) {
    const value: unknown = await (await database.open()).get('values', key)
    return typeof value === 'string' ? value : null
  },
  async setItem(key, text) {
    await (await database.open()).put('values', text, key)
  },
  async removeItem(key) {
    await (await database.open()).delete('values', key)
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
