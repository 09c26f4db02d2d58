import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'

interface AppSetting {
  id: string
  value: unknown
  /** Milliseconds since the epoch. */
  updatedAt: number
}

export interface AppSettingsSchema extends DBSchema {
  settings: { key: string; value: AppSetting }
}

export const openAppSettings = (name: string = storageNames.databases.appSettings) =>
  createDatabase<AppSettingsSchema>(
    name,
    1,
    (database) => void database.createObjectStore('settings', { keyPath: 'id' }),
    ['settings'],
  )

export const appSettingsDb = openAppSettings()

const listeners = new Set<(id: string) => void>()

/** Calls back with the id of each value that this page has written. */
export function subscribeToAppSettings(listener: (id: string) => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const tell = (id: string) => {
  for (const listener of listeners) listener(id)
}

/** Reads a value that exists once per user; undefined when it is absent or cannot be read. */
export async function getAppSetting<T = unknown>(id: string): Promise<T | undefined> {
  try {
    const database = await appSettingsDb.open()
    return (await database.get('settings', id))?.value as T | undefined
  } catch (error) {
    reportWarn({
      message: `appSettingsDb.getAppSetting('${id}') failed`,
      error: error ?? new Error(`get ${id} failed`),
      source: 'appSettingsDb',
    })
    return undefined
  }
}

/** All values by id. Rejects when they cannot be read, so that a failure never looks like an empty store. */
export async function readAppSettings(from = appSettingsDb): Promise<Map<string, unknown>> {
  const database = await from.open()
  return new Map((await database.getAll('settings')).map(({ id, value }) => [id, value]))
}

/** Changes several values in one transaction; an undefined one is deleted. Rejects when nothing was changed. */
export async function changeAppSettings(
  decide: (saved: ReadonlyMap<string, unknown>) => ReadonlyMap<string, unknown>,
  from = appSettingsDb,
): Promise<ReadonlyMap<string, unknown>> {
  const database = await from.open()
  const { store, done } = database.transaction('settings', 'readwrite')
  const saved = new Map((await store.getAll()).map(({ id, value }) => [id, value]))
  const changes = decide(saved)
  const updatedAt = Date.now()
  const writes = [...changes].map(([id, value]) =>
    value === undefined ? store.delete(id) : store.put({ id, value, updatedAt }),
  )
  await Promise.all([...writes, done])
  for (const id of changes.keys()) tell(id)
  return changes
}

export type PutAppSettingResult = { ok: true; error: null } | { ok: false; error: Error }

export async function putAppSetting(id: string, value: unknown): Promise<PutAppSettingResult> {
  try {
    const database = await appSettingsDb.open()
    const transaction = database.transaction('settings', 'readwrite')
    await Promise.all([transaction.store.put({ id, value, updatedAt: Date.now() }), transaction.done])
    tell(id)
    return { ok: true, error: null }
  } catch (reason) {
    const error = reason instanceof Error ? reason : new Error(String(reason ?? `put ${id} failed`))
    reportWarn({ message: `appSettingsDb.putAppSetting('${id}') failed`, error, source: 'appSettingsDb' })
    return { ok: false, error }
  }
}
