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

interface AppSettingsSchema extends DBSchema {
  settings: { key: string; value: AppSetting }
}

const appSettingsDb = createDatabase<AppSettingsSchema>(
  storageNames.databases.appSettings,
  1,
  (database) => void database.createObjectStore('settings', { keyPath: 'id' }),
  ['settings'],
)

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
export async function readAppSettings(): Promise<Map<string, unknown>> {
  const database = await appSettingsDb.open()
  return new Map((await database.getAll('settings')).map(({ id, value }) => [id, value]))
}

/** Changes several values in one transaction; an undefined one is deleted. Rejects when nothing was changed. */
export async function changeAppSettings(
  decide: (saved: ReadonlyMap<string, unknown>) => ReadonlyMap<string, unknown>,
): Promise<ReadonlyMap<string, unknown>> {
  const database = await appSettingsDb.open()
  const { store, done } = database.transaction('settings', 'readwrite')
  const saved = new Map((await store.getAll()).map(({ id, value }) => [id, value]))
  const changes = decide(saved)
  const updatedAt = Date.now()
  const writes = [...changes].map(([id, value]) =>
    value === undefined ? store.delete(id) : store.put({ id, value, updatedAt }),
  )
  await Promise.all([...writes, done])
  return changes
}

export type PutAppSettingResult = { ok: true; error: null } | { ok: false; error: Error }

export async function putAppSetting(id: string, value: unknown): Promise<PutAppSettingResult> {
  try {
    const database = await appSettingsDb.open()
    const transaction = database.transaction('settings', 'readwrite')
    await Promise.all([transaction.store.put({ id, value, updatedAt: Date.now() }), transaction.done])
    return { ok: true, error: null }
  } catch (reason) {
    const error = reason instanceof Error ? reason : new Error(String(reason ?? `put ${id} failed`))
    reportWarn({ message: `appSettingsDb.putAppSetting('${id}') failed`, error, source: 'appSettingsDb' })
    return { ok: false, error }
  }
}
