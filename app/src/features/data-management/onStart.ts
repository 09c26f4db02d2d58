/*
 * Starts what data management does in the background, and loads the modules for it only when there
 * is work for them. One watcher restores what belongs to shooting days that come back, one follows
 * transfers while syncing, and one finds cards for copies without any. The first subscribes before
 * anything is awaited, so that early changes reach it.
 */
import { getRecords, subscribeToChanges, subscribeToRecords } from '@/core/records'
import { whileSyncing } from '@/data/auth'
import { dataProjects } from '@/data/records/dataProjects'
import { offloads } from '@/data/records/offloads'
import { type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import { transferSessions } from '@/data/records/transferSessions'

/** Whoever copies no cards has nothing to follow, on no device. */
export default async function startDataManagement(): Promise<void> {
  followReturnedDays()
  let isSyncing = false
  await whileSyncing(async (uid) => {
    isSyncing = true
    let following: Promise<() => void> | null = null
    const look = () => {
      // `look` runs at each change of the projects; the promise kept in `following` makes it start
      // only one follower per sync.
      if (!following && getRecords(dataProjects).length)
        following = import('./followTransfers').then(({ followTransfers }) => followTransfers(uid))
    }
    const stopLooking = subscribeToRecords([dataProjects.key], look)
    // Projects that are there already are noticed without waiting for a change.
    look()
    return () => {
      isSyncing = false
      stopLooking()
      // Syncing may end while the import is still under way: chained to the promise, the stop
      // reaches the follower even then.
      void following?.then((stop) => stop())
    }
  })
  // Given as a function, because the flag goes on changing after this call.
  bindArrivingCopies(() => isSyncing)
}

/** Told only once, maybe before anything else of this feature has loaded. */
function followReturnedDays(): void {
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    const deleted = changes.flatMap(({ key, before, after }) => {
      if (key !== shootingDays.key) return []
      const [was, is] = [before, after] as (ShootingDay | undefined)[]
      // Returned means deleted before and not deleted after. The former record is passed on, as it
      // still holds the time of deletion.
      return was?.deletedAt && is && !is.deletedAt ? [was] : []
    })
    if (deleted.length)
      void import('@/core/data-management').then((core) => core.restoreWithReturnedDays(deleted))
  })
}

/** Finds the card of each copy that came without one, before somebody gives its label to another card. */
function bindArrivingCopies(isSyncing: () => boolean): void {
  const bind = async () => {
    const { bindCopies } = await import('@/core/data-management/bindCopies')
    const ids = bindCopies()
    if (!ids.length || !isSyncing()) return
    const { enqueueSideEffect } = await import('@/data/sync/side-effects/queue')
    await enqueueSideEffect('copied-cards', { key: offloads.key, ids })
  }
  const look = () => {
    if (getRecords(offloads).some(({ cardId }) => cardId === undefined)) void bind()
  }
  subscribeToRecords([offloads.key, shootingDays.key, transferSessions.key], look)
  look()
}
