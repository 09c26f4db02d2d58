import { loadRecords, receivedRecords, subscribeToChanges } from '@/core/records'
import { whenSaved } from '@/core/state'
import { type CommonVersion, commonVersions } from '@/data/records/syncMarks'
import { settingRecords } from '@/data/storage/settingRecords'
import { entityKey } from '@/data/sync'
import { createBaselineStorage, openBaselineDatabase } from '@/data/sync/conflicts/baselineStorage'
import { nameOfEntity } from '@/data/sync/entityKey'
import { reportWarn } from '@/shared/services/logger'

const baselines = createBaselineStorage(openBaselineDatabase(), Date.now)

const warn = (message: string) => (error: unknown) => reportWarn({ message, error, source: 'pruneBaselines' })

function findCommon(type: string, entityId: string): CommonVersion | undefined {
  const id = entityKey(type, entityId)
  const records = settingRecords.holds(commonVersions.key, id) ? settingRecords : receivedRecords
  return records.read(commonVersions.key, id) as CommonVersion | undefined
}

/**
 * Removes the contents of older versions. No engine does it by itself: each sees its own records alone, and all of them
 * keep what they had in common with the server in one database.
 */
export async function pruneBaselines(): Promise<void> {
  try {
    await Promise.all([loadRecords(commonVersions), settingRecords.load()])
    await baselines.pruneStaleBaselines((type, id, rev) => findCommon(type, id)?.rev === rev)
  } catch (error) {
    warn('Older versions of records were not removed')(error) // the next day tries again
  }
}

/** Leaves nothing behind of records that are gone: whoever had them may not be allowed to read them any more. */
export const forgetGoneRecords = (): (() => void) =>
  subscribeToChanges((changes) => {
    const gone = changes.flatMap(({ key, id, before, after }) =>
      key === commonVersions.key && before && !after ? [nameOfEntity(id)] : [],
    )
    if (!gone.length) return
    const forgottenAt = Date.now()
    void whenSaved()
      .then(() => baselines.forget(gone, forgottenAt))
      .catch(warn('Copies of records that are gone stay for a day'))
  })
