/*
 * Joins startSync to the rest of the app: it gives sync its records, server, conflict handling and
 * counts of unsent files, and starts the followers that react to what sync does. The session calls
 * back into this code, first to prepare the records and later for news, merges and conflicts.
 * Followers start before the session and are stopped before it. With isForeign set they don't
 * start at all, and prepare ends before its steps that change records.
 */
import { passOnEdits } from '@/core/contacts'
import { mergedGear } from '@/core/devices'
import { followReturnLists } from '@/core/owned-gear/followReturnLists'
import { adoptProjects } from '@/core/projects/adoptProjects'
import { followLostSheets } from '@/core/projects/followLostSheets'
import { followRemovals } from '@/core/projects/followRemovals'
import { followReturnedContacts, followReturnedRecords, followReturns } from '@/core/projects/followReturns'
import { loadRecords, receivedRecords, rereadLongLists } from '@/core/records'
import { contacts } from '@/data/records/contacts'
import {
  commonVersions,
  deletedHere,
  safetyCopies,
  sealedRows,
  syncQuestions,
} from '@/data/records/syncMarks'
import { settingRecords, withSettingRecords } from '@/data/storage/settingRecords'
import { conflictTime, createConflictSafetyBackups } from '@/data/storage-service/conflictSafetyBackups'
import { createCloudBackups } from '@/data/sync/cloud-backups'
import { type SyncAccount, type SyncSession, startSync } from '@/data/sync/startSync'
import { syncedKinds } from '@/data/sync/syncedKinds'
import type { SyncState } from '@/data/sync/syncPorts'
import { reportError } from '@/shared/services/logger'
import { announceLateEdit, followLateEdits } from './announceLateEdit'
import { announceReturn, announceReturnedContacts, announceReturnedRecords } from './announceReturn'
import { storageService } from './boot/loadAppState'
import { cleanUpDaily } from './cleanUpDaily'
import type { SharedProjects } from './connectSharedProjects'
import { countUploads } from './countUploads'
import { deletePurgedGear } from './deletePurgedGear'
import { deliverSideEffects } from './deliverSideEffects'
import { forgetGoneRecords } from './pruneBaselines'
import { announceSyncTroubles } from './syncNotices'
import { pruneSafetyCopies, watchUnitedRecords } from './unitedRecords'

/** Sends files that belong to records. */
interface FileSender {
  /**
   * Added to the numbers of the other senders, so one waiting file is enough to keep the total
   * above zero.
   */
  countUnsent: () => number
  /** Files that the server will never take, by their paths. */
  listRefused?: () => readonly string[]
  /** Those of them that hold malware. */
  listHarmful?: () => readonly string[]
  onUnsent: (listener: () => void) => void
}

/** Connects the records of this page with those of a person's account. Loaded only for people who have one. */
export function connectSync(
  account: SyncAccount & {
    sharing?: SharedProjects
    files?: readonly FileSender[]
    /** The records belong to another account: this only finds out how many of them its cloud lacks. */
    isForeign?: boolean
  },
): SyncSession {
  // Every tab shows questions and sealed records.
  Promise.all([syncQuestions, sealedRows].map(loadRecords).concat(settingRecords.load())).catch(
    (error: unknown) =>
      reportError({ message: 'What waits could not be read', error, source: 'connectSync' }),
  )
  const { uid, vault, sharing, files = [], isForeign = false } = account
  const uploads = countUploads(uid)
  const senders = [...files, uploads]
  // Shared projects count towards what is unsent, but have no refused files to list. That is why
  // the lists below go through senders or files only.
  const others = [...(sharing ? [sharing] : []), ...senders]
  // Starts all that acts for the signed-in person and returns the matching stops. The user id is
  // set first and cleared by the last stop.
  const follow = () => {
    storageService.setUserId(uid, createCloudBackups(vault))
    return [
      watchUnitedRecords(),
      announceSyncTroubles(),
      followLateEdits(),
      deliverSideEffects(account),
      cleanUpDaily(uid, vault),
      forgetGoneRecords(),
      followLostSheets(),
      followReturnLists(),
      followRemovals(),
      followReturns(announceReturn),
      followReturnedContacts(announceReturnedContacts),
      followReturnedRecords(announceReturnedRecords),
      () => storageService.setUserId(null),
    ]
  }
  // The stops are called as bare functions, so none may depend on this.
  const stops = [uploads.stop, ...(isForeign ? [] : follow())]
  // The tail of the chain of safety copies. Each conflict appends to it, so only one copy is
  // written at a time.
  let keeping = Promise.resolve()
  const records: SyncState = { ...receivedRecords, saved: storageService.settle }
  const session = startSync({
    ...account,
    isForeign,
    server: sharing?.withSharedProjects(account.server) ?? account.server,
    isElsewhere: sharing?.isElsewhere,
    afterMerge: {
      prepare: mergedGear.prepare,
      // Passing on edits is a side effect for contacts that were merged; the result comes from
      // mergedGear alone, for contacts too.
      settle(key, merged, versions) {
        if (key === contacts.key) passOnEdits(merged, versions)
        return mergedGear.settle(key, merged, versions)
      },
    },
    elsewhere: {
      // With 2 unsent changes in shared projects, 1 file of a sender and 3 uploads, this gives 6.
      countUnsent: () => others.reduce((sum, other) => sum + other.countUnsent(), 0),
      listRefused: () => senders.flatMap((sender) => sender.listRefused?.() ?? []),
      listHarmful: () => files.flatMap((sender) => sender.listHarmful?.() ?? []),
      onUnsent(listener) {
        for (const other of others) other.onUnsent(listener)
      },
    },
    watch(onNews) {
      // Without shared projects the second entry is undefined, hence the optional call below.
      const stops = [account.watch(onNews), sharing?.lead()]
      return () => {
        for (const stop of stops) stop?.()
      }
    },
    state: withSettingRecords(sharing?.ownRecords(records) ?? records, settingRecords),
    // The order matters. Storage catches up before lists are read again, and the marks and safety
    // copies are loaded before the steps at the end, which look things up in them.
    async prepare() {
      await storageService.catchUp()
      await rereadLongLists()
      await settingRecords.load()
      for (const kind of syncedKinds()) {
        // Only long lists need loading by name here.
        if (kind.shape === 'list' && kind.isLong) await loadRecords(kind)
      }
      await loadRecords(commonVersions)
      await loadRecords(deletedHere)
      await loadRecords(sealedRows)
      await loadRecords(syncQuestions)
      await loadRecords(safetyCopies)
      // The steps below change records and adopt projects for this uid, which must not happen to
      // the data of another account.
      if (isForeign) return
      pruneSafetyCopies()
      deletePurgedGear()
      await adoptProjects(uid, async () => sharing?.listShared() ?? [])
    },
    onConflict(conflict) {
      const { type, entityId: id, mine: local, theirs: remote, common: base } = conflict
      // Shared by the announcement and the safety copy, so both carry the same time for one
      // conflict.
      const timestamp = conflictTime()
      const isTold = announceLateEdit(conflict, timestamp)
      // One after the other: the first sync of a device may find hundreds.
      keeping = keeping.then(() =>
        createConflictSafetyBackups(vault, uid, { type, id, local, remote, base, isTold, timestamp }),
      )
    },
    onSavedElsewhere(listener) {
      // Settings have no list of changes, so each changed key is reported as one value.
      const stopFollowing = settingRecords.follow((key) => listener([{ kind: 'value', key, value: key }]))
      const stopHearing = storageService.subscribe((event) => {
        // Other storage events are ignored; only received changes go to sync and to the shared
        // projects.
        if (event.type !== 'received') return
        listener(event.changes)
        sharing?.onSavedElsewhere(event.changes)
      })
      return () => {
        stopFollowing()
        stopHearing()
      }
    },
  })
  return {
    // Followers stop at once, while the returned promise is that of the session, so awaiting it
    // waits for sync itself to end.
    stop() {
      for (const stop of stops) stop()
      return session.stop()
    },
  }
}
