import { changeList, changesOfList, heedLocks } from '@/data/changes'
import { migratePayload } from '@/data/migrate'
import { unwrapStorageEnvelope } from '@/data/persistence'
import { followingKinds, recordsWith } from '@/data/projectParts'
import { getLists } from '@/data/records'
import { reportWarn } from '@/shared/services/logger'
import type { AppState, EntityRecord, OpenRecord } from '@/types'
import { asRestored, projectAsRestored } from './asRestored'
import { withBackupJobs } from './backupWorker'
import { type BackupSummary, type LoadedBackup, loadBackupFile, previewOf } from './deviceBackups'
import { readFullBackupFromFilesystem } from './filesystemBackup'
import { readLegacyBackup } from './legacyStorage'
import { LockedBackupError } from './packBackup'
import { type BackupPayload, stateOf } from './projectBackups'

const nothing: LoadedBackup = { payload: null, source: null }

const fromLegacy = (): LoadedBackup => {
  const payload = readLegacyBackup()
  return payload ? { payload, source: 'legacyLocalBackup' } : nothing
}

/** The newest backup that can be read, from the closest place to the furthest. */
export async function findRestoreSource(): Promise<LoadedBackup> {
  for (const slot of ['opfs:latest', 'opfs:previous']) {
    const backup = await loadBackupFile(slot)
    if (backup.payload) return backup
  }
  const { payload } = unwrapStorageEnvelope(await readFullBackupFromFilesystem())
  return payload ? { payload, source: 'deviceBackupLatest' } : fromLegacy()
}

export async function loadDeviceBackup(storageKey: unknown): Promise<LoadedBackup> {
  if (typeof storageKey !== 'string') return nothing
  return storageKey === 'legacy:local' ? fromLegacy() : loadBackupFile(storageKey)
}

/** Newest first; those without a time last. */
export async function listDeviceBackups(): Promise<BackupSummary[]> {
  const summaries = await withBackupJobs((jobs) => jobs.summariseBackupFiles())
  const { payload, revision } = unwrapStorageEnvelope(readLegacyBackup())
  if (payload) {
    summaries.push({
      storageKey: 'legacy:local',
      type: 'full',
      source: 'legacyLocalBackup',
      timestamp: revision,
      preview: previewOf(payload),
    })
  }
  const time = ({ timestamp }: BackupSummary) => timestamp ?? Number.NEGATIVE_INFINITY
  return summaries.sort((a, b) => (time(a) === time(b) ? 0 : time(b) - time(a)))
}

export type Decrypt = (collections: Partial<AppState>) => Promise<Partial<AppState>>

/** Whether records stand there as in a backup, or after a decryption that failed: texts, or nothing, in their place. */
const isEncrypted = (value: unknown) =>
  typeof value === 'string' ||
  (Array.isArray(value) && value.some((entry) => typeof entry === 'string' || entry === null))

/** One collection in plain form; undefined where it can't be read here. */
async function openCollection(payload: BackupPayload, key: string, decrypt: Decrypt | null) {
  if (!isEncrypted(payload[key])) return payload[key]
  const value = (await decrypt?.({ [key]: payload[key] }))?.[key as keyof AppState]
  return isEncrypted(value) ? undefined : value
}

/** The backup as every device can read it. Half of one would be taken for all of it: what is locked throws. */
export async function openBackup(payload: BackupPayload, decrypt: Decrypt | null): Promise<BackupPayload> {
  const plain: BackupPayload = { ...payload }
  for (const { key } of getLists()) {
    if (payload[key] === undefined) continue
    plain[key] = await openCollection(payload, key, decrypt)
    if (plain[key] === undefined) throw new LockedBackupError()
  }
  return plain
}

/**
 * The backup in plain form. Encrypted records are texts; a collection that cannot be read here keeps what the
 * device holds, since a state of ciphertext would be lost for good.
 */
async function decryptBackup(
  payload: BackupPayload,
  current: Partial<AppState>,
  decrypt: Decrypt | null,
): Promise<BackupPayload> {
  const plain: BackupPayload = { ...payload }
  for (const { key } of getLists()) {
    if (!isEncrypted(payload[key])) continue
    let value: unknown
    try {
      value = await openCollection(payload, key, decrypt)
    } catch (error) {
      reportWarn({
        message: `The backup's ${key} could not be decrypted: the current ones stay`,
        error,
        source: 'storageService.restoreFromBackup',
      })
    }
    plain[key] = value === undefined ? (current[key] ?? []) : value
  }
  return plain
}

/**
 * Parts of a project, such as its shots, are as they were. Days and cards that were noted since then stay: what was shot is
 * there. Of what its owner keeps for themselves, such as contracts, only what is missing comes back.
 */
function restoreFollowing(backup: AppState, current: AppState, payload: BackupPayload): OpenRecord {
  const lists: Record<string, EntityRecord[]> = {}
  for (const { id: projectId } of backup.projects) {
    const then = recordsWith(backup, projectId)
    const now = recordsWith(current, projectId)
    for (const { key, partOf, goesWith } of followingKinds) {
      if (!Array.isArray(payload[key])) continue // from before there were any
      const older = new Map<string, EntityRecord>(then[key]?.map((record) => [record.id, record]))
      const replaced = new Set(partOf ? now[key]?.map(({ id }) => id) : [])
      const present = lists[key] ?? ((current[key] ?? []) as EntityRecord[])
      const kept = present.flatMap((record) => {
        const before = older.get(record.id)
        older.delete(record.id)
        if (!before) return replaced.has(record.id) ? [] : record
        return partOf || goesWith?.isCopied ? asRestored(key, before, record) : record
      })
      lists[key] = [...kept, ...older.values()]
    }
  }
  return lists
}

/** Puts one project back as it was; everything else stays. */
function restoreProjects(backup: AppState, current: AppState, payload: BackupPayload): AppState {
  const restored = new Map(backup.projects.map((project) => [project.id, project]))
  const known = new Set(current.contacts.map(({ id }) => id))
  const projects = current.projects.map((project) => {
    const older = restored.get(project.id)
    restored.delete(project.id)
    return older ? projectAsRestored(older, project) : project
  })
  return {
    ...current,
    ...restoreFollowing(backup, current, payload),
    projects: [...projects, ...restored.values()],
    contacts: [...current.contacts, ...backup.contacts.filter(({ id }) => !known.has(id))],
  }
}

/** The state that a backup leads to, before anything is saved. */
export async function prepareRestore(
  payload: BackupPayload,
  current: AppState,
  decrypt: Decrypt | null,
): Promise<AppState> {
  const migrated = migratePayload(stateOf(await decryptBackup(payload, current, decrypt)))
  if (payload.backupMeta?.type === 'project-auto') return restoreProjects(migrated, current, payload)
  // A backup from before their first record lacks them.
  const longLists = getLists().flatMap(({ key, isLong, staysHere }) =>
    isLong && !staysHere ? [[key, []]] : [],
  )
  return { ...Object.fromEntries(longLists), ...migrated }
}

/** What no longer changes stays as the device has it, whatever an older copy says. */
export function keepClosed(state: AppState, current: AppState): AppState {
  const lists = getLists().flatMap(({ key, isLocked }) => {
    const [before, after] = [current, state].map((one) => (one[key] ?? []) as EntityRecord[]) as [
      EntityRecord[],
      EntityRecord[],
    ]
    if (!isLocked || before === after) return []
    const changes = changesOfList(key, before, after)
    const allowed = heedLocks(changes, { skipLocked: true, keepsClosed: true })
    return allowed.some((change, index) => change !== changes[index]) || allowed.length < changes.length
      ? [[key, changeList(before, allowed)]]
      : []
  })
  return { ...state, ...Object.fromEntries(lists) }
}
