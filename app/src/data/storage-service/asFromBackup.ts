import { readStoredSession } from '@/data/auth'
import { readOpfsBackupMetadata } from '@/data/persistence'
import { markBackup } from '@/data/sync/markBackup'
import { syncDb } from '@/data/sync/syncDb'
import { reportWarn } from '@/shared/services/logger'
import { getSetting } from '@/shared/services/settings'
import type { AppState } from '@/types'
import { unsavedBackupKey } from './constants'

/**
 * Notes for sync which records came from a backup, all of them or those that `isTaken` names: others may have changed or
 * deleted them since. Sync has not heard of all that a backup holds where the database had refused edits, or nobody is
 * signed in.
 */
export async function asFromBackup(
  state: AppState,
  isTaken?: (key: string, id: string) => boolean,
): Promise<AppState> {
  try {
    const backup = await readOpfsBackupMetadata()
    const isUnsaved = backup?.revision === getSetting(unsavedBackupKey, 0)
    return isUnsaved || !(await readStoredSession()) ? state : await markBackup(syncDb, state, isTaken)
  } catch (error) {
    reportWarn({
      message: 'What others have deleted since the backup may come back',
      error,
      source: 'storageService.loadState',
    })
    return state
  }
}
