import { getAppState, installAppState } from '@/core/state'
import { type StorageWarning, storageText } from '@/data/storage-service'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import { storageService } from './loadAppState'

/** Saves everything as a file; answers false when the user cancelled that. */
export async function downloadBackup(): Promise<boolean> {
  const file = await storageService.exportBackup(getAppState(), { format: 'zip' })
  return (await saveFile(file, file.name)).status === 'saved'
}

async function downloadProject(projectId: string, format: 'json' | 'zip'): Promise<boolean> {
  const file = await storageService.exportProjectBackup(getAppState(), projectId, { format })
  return file !== null && (await saveFile(file, file.name)).status === 'saved'
}
export const exportProject = (projectId: string) => downloadProject(projectId, 'json')
export const exportProjectBackupAsZip = (projectId: string) => downloadProject(projectId, 'zip')

const warn = (warning: StorageWarning) =>
  showToast({ type: 'warning', message: storageText(warning), duration: 8000 })

/** Merges a backup file into the data; answers whether it could be read. */
export async function importBackup(file: Blob): Promise<boolean> {
  const { state, warnings, meta } = await storageService.importBackup(await file.arrayBuffer(), getAppState())
  warnings.forEach(warn)
  if (!meta) return false
  installAppState(state)
  showToast({ type: 'success', message: translate('storage.imported', 'Backup imported') })
  return true
}

/** Restores the newest backup of this device, or the named one; answers whether there was one. */
export async function restoreFromDeviceBackup(storageKey?: string): Promise<boolean> {
  const { state, source, warnings } = await storageService.restoreFromBackup(storageKey)
  if (source) installAppState(state)
  warnings.forEach(warn)
  return source !== null
}
