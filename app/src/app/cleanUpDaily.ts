import { dayMs } from '@common/wallTime'
import { getRecords } from '@/core/records'
import { getPreference } from '@/core/state'
import { consentMirror } from '@/data/auth'
import { projects } from '@/data/records/projects'
import {
  cleanupCloudAutoBackups,
  cleanupCloudConflictBackups,
  cleanupLocalConflictBackups,
  readConflictCopyDays,
} from '@/data/storage-service/conflictBackupCleanup'
import { cleanupOwnedGearConflictSpam } from '@/data/storage-service/ownedGearConflictSpam'
import { sealOlderCopies } from '@/data/storage-service/sealOlderCopies'
import { SYNC_EVENTS, SYNC_STATUS, syncEngine } from '@/data/sync'
import { outboxDeadletter } from '@/data/sync/outbox/outboxDeadletter'
import type { SyncVault } from '@/data/sync/syncPorts'
import { getSetting, setSetting } from '@/shared/services/settings'
import { pruneBaselines } from './pruneBaselines'

const cleanedKey = 'cloudBackups.cleanedAt'

/** Deletes what has grown too old, once a day. Answers how to stop. */
export function cleanUpDaily(uid: string, vault: SyncVault): () => void {
  return syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, ({ detail }) => {
    // Until everything has arrived, a project of another device may be missing here, and its backups would be deleted.
    if (detail !== SYNC_STATUS.SYNCED || consentMirror.get().status !== 'granted') return
    if (Math.abs(Date.now() - getSetting(cleanedKey, 0)) < dayMs) return
    setSetting(cleanedKey, Date.now())
    const live = new Set(getRecords(projects).map(({ id }) => id))
    void outboxDeadletter.pruneOlderThan(30 * dayMs).catch(() => {}) // What fails is tried again tomorrow.
    void pruneBaselines()
    void cleanupOwnedGearConflictSpam(uid)
      .then(() => cleanupLocalConflictBackups())
      .then(() =>
        cleanupCloudConflictBackups(
          uid,
          readConflictCopyDays(getPreference<unknown>('conflictCopyDays', undefined)),
        ),
      )
      .then(() => sealOlderCopies(uid, vault))
      .then(() => cleanupCloudAutoBackups(uid, 24, live)) // Each clean-up reports its own failure.
  })
}
