import { readOpfsBackupMetadata } from '@/data/persistence'
import { markBackup } from '@/data/sync/markBackup'
import { syncDb } from '@/data/sync/syncDb'
import { reportWarn } from '@/shared/services/logger'
import { getSetting } from '@/shared/services/settings'
import type { AppState } from '@/types'
import { unsavedBackupKey } from './constants'

/**
 * Notes for sync which records came from a backup, all of them or those that `isTaken` names: others may have changed or
 * deleted them since. A backup of edits that the database refused holds more than sync has ever heard of.
 */
export async function asFromBackup(
  state: AppState,
  isTaken?: (key: string, id: string) => boolean,
): Promise<AppState> {
  try {
    const backup = await readOpfsBackupMetadata()
    const isUnsaved = backup?.revision === getSetting(unsavedBackupKey, 0)
    return isUnsaved ? state : await markBackup(syncDb, state, isTaken)
  } catch (error) {
    reportWarn({
      message: 'What others have deleted since the backup may come back',
      error,
      source: 'storageService.loadState',
    })
    return state
  }
}
