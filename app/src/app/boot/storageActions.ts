import { loadWholeState } from '@/core/records'
import { getAppState, installAppState } from '@/core/state'
import { readStoredSession } from '@/data/auth'
import type { RepairOptions } from '@/data/integrity'
import type { BackupSummary, StorageWarning } from '@/data/storage-service'
import type { FullExportOptions, RestoreOptions } from '@/data/storageService'
import { syncEngineState } from '@/data/sync'
import { translate } from '@/i18n'
import { appVersion } from '@/shared/services/config'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { saveFile } from '@/shared/utils/io/saveFile'
import { storageService } from './loadAppState'

type LongExportOptions = Pick<FullExportOptions, 'signal' | 'onProgress'>

/** The whole state, with the long lists that the one in memory may lack. */
const readWholeState = async () => (await loadWholeState())()

const save = async (file: Blob, name: string) => (await saveFile(file, name)).status === 'saved'

const factories = () => import('@/data/notifications/factories')
const noteBackup = (success: boolean) =>
  void factories().then(({ notifyExportResult }) => notifyExportResult({ exportType: 'backup', success }))

/** What the crew worked is on the server alone. A backup without it says so. */
async function readTables() {
  try {
    return await (await import('@/core/time-tracking')).readApprovedTables()
  } catch (error) {
    reportWarn({ message: 'The backup has no approved weeks', error, source: 'downloadBackup' })
    showToast({
      type: 'warning',
      message: translate(
        'settings.backup.noWeeks',
        'The approved weeks of your crew are not in the file: the server could not be reached.',
      ),
      duration: 12_000,
    })
    return undefined
  }
}

/** A backup without the PDF of an old quote is better than none. */
async function nameQuotePapers(): Promise<void> {
  try {
    await (await import('@/core/quotes')).nameQuotePapers()
  } catch (error) {
    reportWarn({ message: 'The backup may lack papers of quotes', error, source: 'downloadBackup' })
  }
}

const warnOfLocked = (message: string) =>
  showToast({
    type: 'warning',
    message,
    duration: 12_000,
    action: {
      label: translate('encryption.unlock', 'Unlock'),
      onClick: () => eventBus.publish('encryption:unlock'),
    },
  })

/** Encrypted records of other devices come to this one once they are unlocked: until then no backup here has them. */
function noteWholeBackup() {
  if (!syncEngineState.lockedCount) return
  warnOfLocked(
    translate(
      'settings.backup.locked',
      'Some records wait for your encryption password, and may be missing in the file. Unlock them, then save a new backup.',
    ),
  )
}

/** Saves everything as a file; answers false when the user cancelled that. */
export async function downloadBackup(options?: LongExportOptions): Promise<boolean> {
  try {
    await nameQuotePapers()
    const file = await storageService.exportBackup(await readWholeState(), {
      ...options,
      format: 'zip',
      tables: await readTables(),
    })
    const isSaved = await save(file, file.name)
    if (isSaved) {
      noteBackup(true)
      noteWholeBackup()
    }
    return isSaved
  } catch (error) {
    if (!options?.signal?.aborted) noteBackup(false)
    throw error
  }
}

/**
 * Saves all personal data. The backend knows more of signed-in users than this device; without an account
 * this is all there is.
 */
export async function downloadPersonalData(options?: LongExportOptions): Promise<boolean> {
  const session = await readStoredSession()
  if (!session) {
    return save(
      await storageService.exportBackup(await readWholeState(), options),
      'kelvora-data-export.json',
    )
  }
  const [{ createVault }, { lockedRecordsText, missingFilesText, requestPersonalDataExport }] =
    await Promise.all([import('@/data/encryption'), import('@/data/user')])
  const vault = createVault(session.user.id)
  await vault.refresh().catch(() => {}) // The file itself says what can't be opened.
  const { blob, locked, missing } = await requestPersonalDataExport({ ...options, open: vault.open })
  const isSaved = await save(blob, `kelvora-export-${toIsoDay()}-${session.user.id.slice(0, 8)}.zip`)
  if (isSaved && missing) showToast({ type: 'warning', message: missingFilesText(missing), duration: 12_000 })
  if (isSaved && locked) warnOfLocked(lockedRecordsText(locked))
  return isSaved
}

/** Mends what can be mended without removing a record; answers what was done. */
export async function cleanUpData(options?: RepairOptions) {
  const { repairDataIntegrity } = await import('@/data/integrity/dataIntegrityService')
  const result = repairDataIntegrity(getAppState(), options)
  if (result.repairedState && result.repairsMade) installAppState(result.repairedState)
  return result
}

export async function downloadDiagnostics(): Promise<boolean> {
  const { buildDiagnosticExport } = await import('@/data/integrity/dataIntegrityService')
  const content = JSON.stringify(buildDiagnosticExport(getAppState(), { appVersion }), null, 2)
  const file = new Blob([content], { type: 'application/json' })
  return save(file, `kelvora-diagnostics_${toIsoDay()}.json`)
}

async function downloadProject(projectId: string, format: 'json' | 'zip'): Promise<boolean> {
  const file = await storageService.exportProjectBackup(await readWholeState(), projectId, { format })
  return file !== null && save(file, file.name)
}
export const exportProject = (projectId: string) => downloadProject(projectId, 'json')
export const exportProjectBackupAsZip = (projectId: string) => downloadProject(projectId, 'zip')

/** The words of warnings are loaded when there is something to say. */
async function warn(warnings: readonly StorageWarning[]): Promise<string> {
  if (!warnings.length) return ''
  const { storageText } = await import('@/data/storage-service')
  const messages = warnings.map(storageText)
  for (const message of messages) showToast({ type: 'warning', message, duration: 8000 })
  return messages.join(' ')
}

export const previewBackup = async (file: Blob, signal?: AbortSignal, onlyProjects?: boolean) =>
  storageService.previewImport(await file.arrayBuffer(), await readWholeState(), signal, onlyProjects)

/** Merges a backup file into the data; answers whether it could be read. */
export async function importBackup(
  file: Blob,
  signal?: AbortSignal,
  onlyProjects?: boolean,
): Promise<boolean> {
  const { state, warnings, meta } = await storageService.importBackup(
    await file.arrayBuffer(),
    await loadWholeState(),
    signal,
    onlyProjects,
  )
  const error = await warn(warnings)
  const { notifyImportResult } = await factories()
  if (!meta) {
    void notifyImportResult({ importType: 'backup', success: false, error })
    return false
  }
  installAppState(state)
  const added =
    meta.type === 'project-import' ? state.projects.find(({ id }) => id === meta.projectIds[0]) : null
  void notifyImportResult(
    added
      ? { importType: 'project', projectId: added.id, projectName: added.name, success: true }
      : { importType: 'backup', success: true },
  )
  await storageService.saveNow(getAppState()).then(
    () => showToast({ type: 'success', message: translate('storage.imported', 'Backup imported') }),
    () => {}, // A save that fails says so itself, and goes on trying.
  )
  return true
}

/** Saves an automatic backup of this device as a file; answers false when the user cancelled that. */
export async function saveAutoBackup({ storageKey, type }: BackupSummary): Promise<boolean> {
  const file = await storageService.exportAutoBackup(storageKey)
  if (!file) throw new Error('The backup is gone')
  const isSaved = await save(file, file.name)
  if (isSaved && type === 'full') noteWholeBackup()
  return isSaved
}

/** Restores the newest backup of this device, or the named one; answers whether there was one. */
export async function restoreFromDeviceBackup(
  storageKey?: string,
  options?: RestoreOptions,
): Promise<boolean> {
  await loadWholeState()
  const { state, from, source, warnings } = await storageService.restoreFromBackup(storageKey, options)
  if (source) installAppState(state, from)
  await warn(warnings)
  return source !== null
}
