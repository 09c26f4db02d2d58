/*
 * Turns the ids that a migration queued into marks of deletion for sync, then drops the queue. The
 * marks must be loaded beforehand, since existing ones are looked up and left as they are.
 */
import { receivedRecords } from '@/core/records'
import { ownedGearPurgeQueueKey } from '@/data/migrations/purgeOrphanOwnedGear'
import { deletedHere } from '@/data/records/syncMarks'
import { entityKey } from '@/data/sync'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { appStorage } from '@/shared/services/settings'

const source = 'deletePurgedGear'

/**
 * A missing queue or one that is no array counts as empty.
 */
function readQueue(): unknown[] {
  try {
    const queue: unknown = JSON.parse(appStorage.get(ownedGearPurgeQueueKey) ?? '[]')
    return Array.isArray(queue) ? queue : []
  } catch (error) {
    reportWarn({ message: 'Owned-gear legacy purge queue was unparseable; clearing', error, source })
    return []
  }
}

/** Gear that a migration has removed here goes on all devices: without a mark, sync would fetch it again. */
export function deletePurgedGear(): void {
  // A queue of ["g1", "", 7] leaves just "g1".
  const ids = readQueue().filter((id): id is string => typeof id === 'string' && id !== '')
  if (ids.length) {
    reportInfo({ message: `Draining ${ids.length} owned-gear legacy purge entries`, source })
    const marks = ids.map((id) => ({ id: entityKey('ownedGear', id) }))
    const isNew = ({ id }: { id: string }) => !receivedRecords.read(deletedHere.key, id)
    receivedRecords.commit(
      marks.filter(isNew).map((after) => ({ key: deletedHere.key, id: after.id, after })),
    )
  }
  // Comes after the commit, so ids aren't dropped before they are marked. It also clears an
  // unreadable queue, which would otherwise warn at every start.
  appStorage.remove(ownedGearPurgeQueueKey)
}
