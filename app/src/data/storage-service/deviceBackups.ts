import { toHex } from '@common/toHex'
import { dayMs } from '@common/wallTime'
import { type CompanionData, companionDataOf } from '@/data/companions'
import {
  applyStateChanges,
  deleteBackupFile,
  listBackupFiles,
  readFromOpfsFile,
  readPrimaryState,
  rotateOpfsBackup,
  type StateChange,
  type UnwrappedEnvelope,
  wrapInEnvelope,
  writeCompressedOpfsFile,
} from '@/data/persistence'
import { recordsToRemove } from '@/data/projectParts'
import { deviceKinds, isLongList } from '@/data/records'
import { readUserSettings } from '@/data/storage'
import { storageNames } from '@/shared/services/storageNames'
import type { AppState, OpenRecord } from '@/types'
import {
  type ProjectBackupFile,
  parseProjectBackupName,
  parseSafetyCopyName,
  projectBackupName,
  type SafetyCopyReason,
  safetyCopyName,
  safetyCopyReasons,
} from './backupFiles'
import { type BackupPayload, buildProjectBackup, selectExpiredBackups } from './projectBackups'

/**
 * The work on backup files. It runs in a worker and reads the main database itself, so that neither copying
 * nor compressing the state blocks the page.
 */

export type BackupSource =
  | 'deviceBackupLatest'
  | 'deviceBackupPrevious'
  | 'deviceBackup'
  | 'deviceBackupBeforeImport'
  | 'deviceBackupBeforeRestore'
  | 'legacyLocalBackup'

export interface BackupPreview {
  /** Names of the projects, the first few. */
  projectNames: string[]
  projectIds: string[]
  projects: number
  contacts: number
}

export interface BackupSummary {
  /** Names the backup for `loadDeviceBackup`. */
  storageKey: string
  type: 'full' | 'project'
  projectId?: string
  source: BackupSource
  /** Milliseconds since the epoch. */
  timestamp: number | null
  preview: BackupPreview
}

export interface BackupRequest {
  /** Time of the change that the backup captures. */
  revision: number
  /** The state, where it could not be saved; otherwise the main database is read. */
  state?: AppState
  /** Edits of long lists that could not be saved: those stand beside the state. */
  unsaved?: readonly StateChange[]
  /** Collections that take the place of the stored ones, as the encrypted form of sensitive records. */
  replace?: Partial<AppState>
  /** What belongs to projects beside their records: only the page can read all of it. */
  companions?: CompanionData
}

const { latest, previous } = storageNames.backupFiles
const safetyCopiesKept = 5
const namesInPreview = 3
const filesAtOnce = 8
const projectPrefix = 'opfs-project:'
const safetyPrefix = 'opfs-safety:'
const safetySources = {
  'pre-import': 'deviceBackupBeforeImport',
  'pre-restore': 'deviceBackupBeforeRestore',
} as const satisfies Record<SafetyCopyReason, BackupSource>

export async function readForBackup({
  state,
  unsaved = [],
  replace,
}: Partial<BackupRequest> = {}): Promise<AppState | null> {
  const stored = await readPrimaryState(deviceKinds).catch((error: unknown) => {
    if (!state) throw error
    return null // A database that takes nothing may not answer either.
  })
  const source = state ? { ...longListsOf(stored?.state), ...state } : stored?.state
  return source ? { ...applyStateChanges(source, unsaved), ...replace } : null
}

const longListsOf = (state: OpenRecord = {}) =>
  Object.fromEntries(Object.entries(state).filter(([key]) => isLongList(key)))

/** What a copy of everything holds: the state, and beside it what rests elsewhere. */
const wrapBackup = async (state: AppState, { revision, companions }: BackupRequest) =>
  wrapInEnvelope({ ...state, userSettings: await readUserSettings(), ...companions }, revision)

/** Answers whether a backup was written. */
export async function writeLatestBackup(request: BackupRequest): Promise<boolean> {
  const state = await readForBackup(request)
  return state !== null && writeCompressedOpfsFile(latest, await wrapBackup(state, request))
}

export interface CycleResult {
  /** What kept single projects from being backed up. */
  problems: string[]
}

/** Project id to its newest backup and what that holds, so that files are read once only. */
const knownContents = new Map<string, { fileName: string; hash: string }>()

async function contentOf({ projectId, fileName }: ProjectBackupFile): Promise<string> {
  const known = knownContents.get(projectId)
  if (known?.fileName === fileName) return known.hash
  const payload = (await readFromOpfsFile(fileName))?.payload
  const hash = payload ? await hashContent(payload) : ''
  knownContents.set(projectId, { fileName, hash })
  return hash
}

/** The newest backup of each project; a clock that was wrong may have left some from the future. */
async function newestProjectBackups(now: number): Promise<Map<string, ProjectBackupFile>> {
  const files = projectBackupsOf(await listBackupFiles()).filter(({ timestamp }) => timestamp <= now)
  return new Map(files.sort((a, b) => a.timestamp - b.timestamp).map((file) => [file.projectId, file]))
}

/**
 * The periodic backup: the latest one moves on and is written anew, and old project backups go. A project gets
 * a file when it has changed, and once a day, so that its last one never grows too old to be kept.
 */
export async function runBackupCycle(
  request: BackupRequest & { retentionHours: number },
): Promise<CycleResult> {
  const state = await readForBackup(request)
  if (!state) return { problems: [] }
  await rotateOpfsBackup()
  await writeCompressedOpfsFile(latest, await wrapBackup(state, request))
  const problems: string[] = []
  const now = Date.now()
  const newest = await newestProjectBackups(now)
  for (const { id } of state.projects ?? []) {
    try {
      const backup = buildProjectBackup(state, id, 'project-auto', new Date(now).toISOString())
      if (!backup) continue
      Object.assign(backup, companionDataOf(request.companions ?? {}, id))
      const last = newest.get(id)
      const hash = await hashContent(backup)
      if (last && now - last.timestamp < dayMs && (await contentOf(last)) === hash) continue
      const fileName = projectBackupName(id, now)
      if (!(await writeCompressedOpfsFile(fileName, backup))) break
      knownContents.set(id, { fileName, hash })
    } catch (error) {
      problems.push(`${id}: ${(error as Error).message}`)
    }
  }
  await pruneProjectBackups(request.retentionHours)
  return { problems }
}

const projectBackupsOf = (names: readonly string[]): ProjectBackupFile[] =>
  names.flatMap((name) => parseProjectBackupName(name) ?? [])

export async function pruneProjectBackups(retentionHours = 24): Promise<void> {
  const files = projectBackupsOf(await listBackupFiles())
  await Promise.all(
    selectExpiredBackups(files, Date.now(), retentionHours).map(({ fileName }) => deleteBackupFile(fileName)),
  )
}

/** Copies the whole saved state aside, before something replaces it. The newest five of each kind stay. */
export async function writeSafetyCopy(
  reason: SafetyCopyReason,
  companions?: CompanionData,
): Promise<boolean> {
  const state = await readForBackup()
  if (!state) return false
  const now = Date.now()
  const isWritten = await writeCompressedOpfsFile(
    safetyCopyName(reason, now),
    await wrapBackup(state, { revision: now, companions }),
  )
  await Promise.all(safetyCopyReasons.map((family) => pruneSafetyCopies(family)))
  return isWritten
}

/**
 * Takes a project that was deleted for good out of the copies of everything that are kept for long. The latest and the
 * previous one are written anew all the time.
 */
export async function removeFromSafetyCopies(projectId: string): Promise<void> {
  for (const fileName of await listBackupFiles()) {
    if (!parseSafetyCopyName(fileName)) continue
    const backup = await readFromOpfsFile(fileName)
    if (!backup?.payload?.projects?.some(({ id }) => id === projectId)) continue
    const { payload, revision, writtenAt } = backup
    const gone = new Set<unknown>([
      ...payload.projects.filter(({ id }) => id === projectId),
      ...Object.values(recordsToRemove(payload, projectId)).flat(),
    ])
    const lists = Object.entries(payload).map(([key, value]) => [
      key,
      Array.isArray(value) ? value.filter((record) => !gone.has(record)) : value,
    ])
    const rest = wrapInEnvelope(Object.fromEntries(lists), revision ?? 0, writtenAt ?? undefined)
    if (!(await writeCompressedOpfsFile(fileName, rest))) throw new Error(`No room to write ${fileName} anew`)
  }
}

async function pruneSafetyCopies(family: SafetyCopyReason): Promise<number> {
  const files = (await listBackupFiles())
    .flatMap((fileName) => {
      const parsed = parseSafetyCopyName(fileName)
      return parsed?.reason === family ? [{ fileName, timestamp: parsed.timestamp }] : []
    })
    .sort((a, b) => b.timestamp - a.timestamp)
    .slice(safetyCopiesKept)
  await Promise.all(files.map(({ fileName }) => deleteBackupFile(fileName)))
  return files.length
}

export function previewOf(payload: BackupPayload): BackupPreview {
  const projects = Array.isArray(payload.projects) ? payload.projects : []
  return {
    projectNames: projects.slice(0, namesInPreview).map((project) => String(project?.name ?? '')),
    projectIds: projects.flatMap((project) => (project?.id ? String(project.id) : [])),
    projects: projects.length,
    contacts: Array.isArray(payload.contacts) ? payload.contacts.length : 0,
  }
}

type KnownSummary = Pick<BackupSummary, 'storageKey' | 'type' | 'source'> & Partial<BackupSummary>

/** What the name of a backup file tells; null for a file that cannot be restored by itself. */
function describeFile(fileName: string): KnownSummary | null {
  if (fileName === latest) return { storageKey: 'opfs:latest', type: 'full', source: 'deviceBackupLatest' }
  if (fileName === previous)
    return { storageKey: 'opfs:previous', type: 'full', source: 'deviceBackupPrevious' }
  const project = parseProjectBackupName(fileName)
  if (project) {
    const { projectId, timestamp } = project
    return {
      storageKey: projectPrefix + fileName,
      type: 'project',
      projectId,
      timestamp,
      source: 'deviceBackup',
    }
  }
  const safety = parseSafetyCopyName(fileName)
  if (!safety) return null
  const { reason, timestamp } = safety
  return { storageKey: safetyPrefix + fileName, type: 'full', timestamp, source: safetySources[reason] }
}

async function summariseFile(fileName: string): Promise<BackupSummary[]> {
  const known = describeFile(fileName)
  if (!known) return []
  const backup = await readFromOpfsFile(fileName)
  if (!backup?.payload) return []
  return [{ ...known, timestamp: known.timestamp ?? backup.revision, preview: previewOf(backup.payload) }]
}

/** Every backup file that can be restored: those of the whole state first. */
export async function summariseBackupFiles(): Promise<BackupSummary[]> {
  // The latest backup may still have its name of older versions, under which the reader finds it.
  const names = [...new Set([latest, previous, ...(await listBackupFiles())])]
  const summaries: BackupSummary[] = []
  // A few at a time: all at once, hundreds of files would fill the memory.
  for (let start = 0; start < names.length; start += filesAtOnce) {
    const group = await Promise.all(names.slice(start, start + filesAtOnce).map(summariseFile))
    summaries.push(...group.flat())
  }
  return summaries
}

export type LoadedBackup = { payload: BackupPayload; source: BackupSource } | { payload: null; source: null }

const loaded = (envelope: UnwrappedEnvelope | null, source: BackupSource): LoadedBackup =>
  envelope?.payload ? { payload: envelope.payload, source } : { payload: null, source: null }

/** Reads the backup that a summary names. Only names of backup files are ever opened. */
export async function loadBackupFile(storageKey: string): Promise<LoadedBackup> {
  if (storageKey === 'opfs:latest') return loaded(await readFromOpfsFile(latest), 'deviceBackupLatest')
  if (storageKey === 'opfs:previous') return loaded(await readFromOpfsFile(previous), 'deviceBackupPrevious')
  const fileName = storageKey.replace(/^opfs-(project|safety):/, '')
  if (storageKey.startsWith(projectPrefix) && parseProjectBackupName(fileName))
    return loaded(await readFromOpfsFile(fileName), 'deviceBackup')
  const safety = storageKey.startsWith(safetyPrefix) ? parseSafetyCopyName(fileName) : null
  return safety
    ? loaded(await readFromOpfsFile(fileName), safetySources[safety.reason])
    : { payload: null, source: null }
}

/**
 * Deletes the backup that a summary names; answers false where it could not be. The latest and previous ones of
 * everything are written anew all the time and stay.
 */
export async function deleteDeviceBackup(storageKey: string): Promise<boolean> {
  const fileName = storageKey.replace(/^opfs-(project|safety):/, '')
  const isKnown =
    (storageKey.startsWith(projectPrefix) && parseProjectBackupName(fileName)) ||
    (storageKey.startsWith(safetyPrefix) && parseSafetyCopyName(fileName))
  return Boolean(isKnown) && deleteBackupFile(fileName)
}

/** Deletes all backups but the latest and previous ones of everything; answers how many are gone. */
export async function clearDeviceBackups(): Promise<number> {
  const names = (await listBackupFiles()).filter(
    (name) => parseProjectBackupName(name) || parseSafetyCopyName(name),
  )
  return (await Promise.all(names.map(deleteBackupFile))).filter(Boolean).length
}

export interface ChangedProject {
  projectId: string
  hash: string
  backup: BackupPayload
}

/**
 * The projects whose content differs from the given hashes, up to a limit, and how many more there are. `known` are
 * those without a hash that were not edited since the given times.
 */
export async function findChangedProjects(
  hashes: Readonly<Record<string, string>>,
  limit: number,
  times: Readonly<Record<string, number>> = {},
) {
  const state = await readForBackup()
  const changed: ChangedProject[] = []
  const known: Omit<ChangedProject, 'backup'>[] = []
  let waiting = 0
  for (const { id, lastEdited = '' } of state?.projects ?? []) {
    const backup = state && buildProjectBackup(state, id, 'project-auto', new Date().toISOString())
    if (!backup) continue
    const hash = await hashContent(backup)
    if (Object.hasOwn(hashes, id) && hashes[id] === hash) continue
    const isKnown =
      !Object.hasOwn(hashes, id) && Object.hasOwn(times, id) && Date.parse(lastEdited) < Number(times[id])
    if (isKnown) known.push({ projectId: id, hash })
    else if (changed.length < limit) changed.push({ projectId: id, hash, backup })
    else waiting += 1
  }
  return { changed, known, waiting }
}

/** Leaves out the stamps that every writing changes. */
async function hashContent({ lastSaved, savedBy, backupMeta, ...content }: BackupPayload): Promise<string> {
  const bytes = new TextEncoder().encode(JSON.stringify({ ...content, type: backupMeta?.type }))
  return toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)))
}
