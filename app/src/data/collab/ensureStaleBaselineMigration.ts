import { deleteDB } from 'idb'
import { reportWarn } from '@/shared/services/logger'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

const flag = 'collab.staleBaselinesGone'

let running: Promise<void> | undefined

async function cleanUp(): Promise<void> {
  // Where the flag can't be kept, every start would delete what the last one saved.
  if (appStorage.get(flag) !== null || !appStorage.set(flag, String(Date.now()))) return
  try {
    await deleteDB(storageNames.databases.sharedBaselines)
  } catch (error) {
    reportWarn({
      message: 'collab_baselines stale-cleanup migration: deleteDatabase threw',
      error,
      source: 'baselineStorage.ensureStaleBaselineMigration',
    })
  }
}

/** Earlier versions of the application left baselines that fit nothing any more. They go once for each browser. */
export const ensureStaleBaselineMigration = (): Promise<void> => {
  running ??= cleanUp()
  return running
}
