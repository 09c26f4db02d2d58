/*
 * Builds and unpacks whole backups, and passes on the device backup jobs, so that the worker can
 * expose them all together. Both exports read through the same function and differ in their last
 * step, JSON text or a zip archive.
 */
import { readUserSettings } from '@/data/storage'
import type { OpenRecord } from '@/types'
import { type BackupRequest, readForBackup } from './deviceBackups'
import { backupText, buildZipBackup, extractZipBackup, readZipState, type ZipProgress } from './zipBackup'

/** What the page leaves to a worker: everything that copies, compresses or unpacks the whole state. */

export {
  findChangedProjects,
  removeFromSafetyCopies,
  runBackupCycle,
  summariseBackupFiles,
  writeLatestBackup,
  writeSafetyCopy,
} from './deviceBackups'

type ExportRequest = Omit<BackupRequest, 'revision'> & {
  /** What the backup holds that only the page can read. */
  beside: OpenRecord
}

async function readForExport({ beside, ...request }: ExportRequest): Promise<OpenRecord> {
  const [state, userSettings] = await Promise.all([readForBackup(request), readUserSettings()])
  // Later spreads win: a key in beside replaces the same key of the state, and even userSettings.
  return { ...state, userSettings, ...beside }
}

export async function exportJson(request: ExportRequest): Promise<Blob> {
  return new Blob([backupText(await readForExport(request))], { type: 'application/json' })
}

export async function exportZip(
  request: ExportRequest,
  onProgress?: ZipProgress,
  tables?: Readonly<Record<string, string>>,
): Promise<Blob> {
  return (await buildZipBackup(await readForExport(request), onProgress, tables)).blob
}

/**
 * The caller brings the finished content, so neither state nor user settings are read here.
 */
export const zipProject = async (backup: OpenRecord): Promise<Blob> => (await buildZipBackup(backup)).blob

export const unpackZip = extractZipBackup

export const unpackZipState = async (archive: Uint8Array) => ({ json: readZipState(archive) })
