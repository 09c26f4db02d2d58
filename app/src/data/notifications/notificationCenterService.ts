/*
 * Keeps notifications in a database on the device and mirrors local changes to the cloud. A change
 * goes through `write`, which stores it together with an unsent mark, wakes the other windows and
 * counts anew; then `send` gets that mark along with the cloud call. `mergeCloudNotifications` is
 * the way back: it skips ids that still have a mark and sets none itself. Adding a notification
 * also archives and purges what is too old. The public methods that change something run inside
 * `attempt`, so a failure is reported and answered with a fallback value instead of being thrown.
 */
import { dayMs } from '@common/wallTime'
import { readDeviceId } from '@/shared/services/deviceId'
import { eventBus } from '@/shared/services/eventBus'
import { reportError, reportInfo } from '@/shared/services/logger'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'
import { notificationState } from '@/shared/services/notificationState'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { timeOf } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import type { AppNotification, NewNotification } from '@/types'
import { isMuted } from './applyRemoteNotificationPrefs'
import { mostFetched } from './cloud/mostFetched'
import { newMark, pushWithState, send } from './cloudMirror'
import { maxAgeOf, startsAfresh } from './notificationConfig'
import { notificationDb } from './notificationDb'

const mostActive = 200
/**
 * Counted from `archivedAt`, not from `createdAt`: an old entry archived today still has the full
 * time before it.
 */
const archivedForMs = 90 * dayMs

const listeners = new Set<() => void>()
const changeKey = 'notifications-changed'

/**
 * The entries as they are stored. Changes start from these and not from `listForPeople`, otherwise
 * the read state that only muting lends would be saved for good.
 */
const list = async () => (await notificationDb.open()).getAll('notifications')
/** What is muted by now counts as read, also what came before. Switched on again, it is as it was. */
const listForPeople = async () =>
  (await list()).map((entry) => (!entry.read && isMuted(entry.type) ? { ...entry, read: true } : entry))
const read = async (id: string) => (await notificationDb.open()).get('notifications', id)
/** Answers the mark under which the cloud still has to hear of it. */
async function write(
  changed: readonly AppNotification[],
  removed: readonly string[] = [],
  mark = newMark(),
): Promise<string | undefined> {
  // One transaction over both stores: the change and its mark are kept together or not at all. All
  // requests are issued in one go, because IndexedDB closes a transaction that has none pending.
  // An empty mark queues nothing, and a later change of the same id replaces the mark before it.
  const transaction = (await notificationDb.open()).transaction(['notifications', 'unsent'], 'readwrite')
  const notifications = transaction.objectStore('notifications')
  const unsent = transaction.objectStore('unsent')
  await Promise.all([
    ...changed.map((notification) => notifications.put(notification)),
    ...removed.map((id) => notifications.delete(id)),
    ...(mark ? [...changed.map(({ id }) => id), ...removed].map((id) => unsent.put(mark, id)) : []),
    transaction.done,
  ])
  // The value is the time because browsers fire the storage event only where a value differs. It
  // is set after the commit, so that other windows already read the new entries.
  appStorage.set(changeKey, String(Date.now())) // other windows hear of it
  // The window that writes gets no storage event of its own, so it counts here.
  await tell()
  return mark
}

async function tell() {
  // Archived and muted entries do not count: of three unread ones, one archived and one of a muted
  // category, the number is 1. It is set before the listeners run, so they find it up to date.
  const unread = (await listForPeople()).filter((entry) => !entry.read && !entry.archived).length
  notificationState.setState({ unread })
  for (const listener of listeners) listener()
}

/** Nothing that tells people something may break what it tells of. */
async function attempt<T>(operation: string, message: string, failed: T, work: () => Promise<T>): Promise<T> {
  try {
    // The `await` matters: a promise returned without it would reject outside this `try` and reach
    // the caller.
    return await work()
  } catch (error) {
    reportError({ message, error, source: `notificationCenterService.${operation}` })
    return failed
  }
}

/**
 * What `send` needs to know besides the call itself. `mark` has to be the one that `write`
 * answered for these same ids.
 */
const sending = (operation: string, what: string, ids: readonly string[], mark: string | undefined) => ({
  ids,
  mark,
  message: `Failed to ${what}`,
  source: `notificationCenterService.${operation}`,
})

async function setArchived(id: string, archived: boolean): Promise<boolean> {
  const stored = await read(id)
  // An id that is gone counts as done.
  if (!stored) return true
  // Archiving again sets `archivedAt` to now, and the 90 days start over; unarchiving clears it.
  // The read state stays.
  const mark = await write([{ ...stored, archived, archivedAt: archived ? nowIso() : undefined }])
  const [operation, what] = archived
    ? ['archiveNotification', 'sync archive status to cloud']
    : ['unarchiveNotification', 'sync unarchive status to cloud']
  await send(sending(operation, what, [id], mark), (cloud, userId) =>
    cloud.syncArchiveStatus(id, userId, archived),
  )
  return true
}

/** Deletes what was archived long ago. */
async function purgeExpiredArchivedNotifications(all: readonly AppNotification[], now: number) {
  // Takes the list its caller has already read. It has an `attempt` of its own, so that a failure
  // here does not keep the caller from archiving.
  const operation = 'purgeExpiredArchivedNotifications'
  await attempt(operation, 'Failed to purge expired archived notifications', undefined, async () => {
    // An archived entry without `archivedAt` stays, as its age cannot be told.
    const ids = all
      .filter(
        ({ archived, archivedAt }) => archived && archivedAt && now - timeOf(archivedAt) > archivedForMs,
      )
      .map(({ id }) => id)
    if (!ids.length) return
    const mark = await write([], ids)
    // The cloud call takes a single id, so each gets its own; they share the mark of the one
    // write. Nobody waits for them.
    for (const id of ids) {
      void send(sending(operation, 'purge archived notifications from cloud', [id], mark), (cloud, userId) =>
        cloud.deleteNotificationFromCloud(id, userId),
      )
    }
    reportInfo({
      message: `Purged ${ids.length} archived notifications older than 90 days`,
      source: 'notificationCenterService',
      context: { purgedCount: ids.length },
    })
  })
}

/** Archives what is too much or too old. */
async function archiveOldNotifications(): Promise<void> {
  const operation = 'archiveOldNotifications'
  await attempt(operation, 'Failed to archive old notifications', undefined, async () => {
    const all = await list()
    const now = Date.now()
    // Purging takes only archived entries and the filter below only the others, so the list read
    // before still serves both.
    await purgeExpiredArchivedNotifications(all, now)
    // Sorted with the newest first, so that the index is the rank by age: of 201 active entries
    // those at 0 to 199 stay and the one at 200 leaves. Whatever is past the age of its type
    // leaves at any rank.
    const leaving = all
      .filter(({ archived }) => !archived)
      .sort((a, b) => timeOf(b.createdAt) - timeOf(a.createdAt))
      .filter(({ createdAt, type }, index) => index >= mostActive || now - timeOf(createdAt) > maxAgeOf(type))
    if (!leaving.length) return
    const ids = leaving.map(({ id }) => id)
    const archivedAt = nowIso()
    const mark = await write(leaving.map((entry) => ({ ...entry, archived: true, archivedAt })))
    void send(sending(operation, 'batch sync archive status to cloud', ids, mark), (cloud, userId) =>
      cloud.batchSyncArchiveStatus(ids, userId, true),
    )
    reportInfo({
      message: `Archived ${ids.length} old notifications`,
      source: 'notificationCenterService',
      context: { archivedCount: ids.length },
    })
  })
}

/**
 * An entry that never had a `_syncedAt` gives way to the cloud; with equal stamps the local state
 * stays.
 */
const isNewer = (cloud: AppNotification, local: AppNotification) =>
  cloud._syncedAt !== undefined && (local._syncedAt === undefined || local._syncedAt < cloud._syncedAt)

/** What came from the cloud and is no longer there was deleted on another device. Of a full answer the oldest are missing. */
function findGone(known: readonly AppNotification[], fromCloud: readonly AppNotification[]): string[] {
  const there = new Set(fromCloud.map(({ id }) => id))
  // A full answer may have been cut off, so only what is younger than its oldest entry can be
  // missed. If that one is of 10 March, an absent entry of 12 March is gone, while one of 5 March
  // stays. A shorter answer, also an empty one, is complete: 0 lets all ages count.
  const oldest =
    fromCloud.length < mostFetched ? 0 : Math.min(...fromCloud.map((entry) => timeOf(entry.createdAt)))
  // Without `_syncedAt` an entry was made here, and its absence in the cloud proves nothing.
  return known.flatMap(({ id, _syncedAt, createdAt }) =>
    _syncedAt !== undefined && !there.has(id) && timeOf(createdAt) > oldest ? id : [],
  )
}

/**
 * Only the two states and their times come from the cloud; text and metadata stay local. Where a
 * state is equal, its local time stays too.
 */
function withStateOf(cloud: AppNotification, local: AppNotification): AppNotification {
  return {
    ...local,
    ...(cloud.read !== local.read && { read: cloud.read, readAt: cloud.readAt }),
    ...(cloud.archived !== local.archived && { archived: cloud.archived, archivedAt: cloud.archivedAt }),
  }
}

/** Everything that the application has to tell its user, kept on the device and the same in all windows. */
export const notificationCenterService = {
  /** An event that is announced again stays read or archived. Null where it could not be kept. */
  addNotification: ({
    id,
    read: isSeen = false,
    ...fields
  }: NewNotification): Promise<AppNotification | null> =>
    attempt('addNotification', 'Failed to add notification', null, async () => {
      // For types that start afresh the stored entry is not even looked up, so an invitation read
      // before comes back unread and unarchived.
      const known = id && !startsAfresh.has(fields.type) ? await read(id) : undefined
      // Replaces the stored entry as a whole: new text and a new `createdAt`, which puts it on top
      // and restarts its age, while an earlier `readAt` wins over a new one. What arrives while
      // muted is stored as read and stays so after unmuting.
      const notification: AppNotification = {
        ...fields,
        id: id ?? `notif_${Date.now()}_${Math.random().toString(36).slice(2, 9)}`,
        createdAt: nowIso(),
        read: isSeen || known?.read === true || isMuted(fields.type),
        archived: known?.archived === true,
        ...(isSeen && { readAt: nowIso() }),
        ...(known?.read && known.readAt && { readAt: known.readAt }),
        ...(known?.archived && known.archivedAt && { archivedAt: known.archivedAt }),
        metadata: { ...fields.metadata, deviceId: readDeviceId() },
      }
      const mark = await write([notification])
      // Not awaited: the caller gets the notification once it is stored, whatever becomes of the
      // sending.
      void send(
        sending('addNotification', 'sync notification to cloud', [notification.id], mark),
        (cloud, userId) =>
          startsAfresh.has(notification.type)
            ? pushWithState(cloud, userId, notification)
            : cloud.pushNotificationToCloud(notification, userId),
      )
      // After the write, so that the new entry counts among the 200. Its failures are caught
      // inside and do not turn the answer into null.
      await archiveOldNotifications()
      return notification
    }),
  markAsRead: (id: string) =>
    attempt('markAsRead', 'Failed to mark notification as read', false, async () => {
      const stored = await read(id)
      // Already read means no write, so the first `readAt` is kept and no window is woken.
      if (!stored || stored.read) return true
      const readAt = nowIso()
      const mark = await write([{ ...stored, read: true, readAt }])
      await send(sending('markAsRead', 'sync read status to cloud', [id], mark), (cloud, userId) =>
        cloud.syncReadStatus(id, userId, true, readAt),
      )
      return true
    }),
  /** All, or only those whose matter is done. */
  markAllAsRead: (isMeant: (notification: AppNotification) => boolean = () => true) =>
    attempt('markAllAsRead', 'Failed to mark all as read', false, async () => {
      const readAt = nowIso()
      // Looks at stored states: unread entries of a muted category are marked too, and stay read
      // when it is switched on again.
      const unread = (await list()).filter((entry) => !entry.read && !entry.archived && isMeant(entry))
      if (!unread.length) return true
      const ids = unread.map(({ id }) => id)
      const mark = await write(unread.map((entry) => ({ ...entry, read: true, readAt })))
      await send(sending('markAllAsRead', 'batch sync read status to cloud', ids, mark), (cloud, userId) =>
        cloud.batchSyncReadStatus(ids, userId, true, readAt),
      )
      return true
    }),
  archiveNotification: (id: string) =>
    attempt('archiveNotification', 'Failed to archive notification', false, () => setArchived(id, true)),
  unarchiveNotification: (id: string) =>
    attempt('unarchiveNotification', 'Failed to unarchive notification', false, () => setArchived(id, false)),
  deleteNotification: (id: string) =>
    attempt('deleteNotification', 'Failed to delete notification', false, async () => {
      if (!(await read(id))) return true
      // The mark outlives the entry. As long as it is there, a merge skips the id and cannot bring
      // the deleted notification back.
      const mark = await write([], [id])
      await send(
        sending('deleteNotification', 'delete notification from cloud', [id], mark),
        (cloud, userId) => cloud.deleteNotificationFromCloud(id, userId),
      )
      return true
    }),
  archiveOldNotifications,
  /**
   * Takes in what other devices of this person know. What changed here and is still unsent stays as it is. Where all of
   * them were asked for, `before` is what was here by then: what is missing in the answer was deleted elsewhere.
   */
  mergeCloudNotifications: (
    fromCloud: readonly AppNotification[],
    before: readonly AppNotification[] = [],
  ): Promise<number> =>
    attempt('mergeCloudNotifications', 'Failed to merge cloud notifications', 0, async () => {
      const known = new Map((await list()).map((entry) => [entry.id, entry]))
      const unsent = new Set(await (await notificationDb.open()).getAllKeys('unsent'))
      const others = fromCloud.filter(({ id }) => !unsent.has(id))
      const fresh = others
        .filter(({ id }) => !known.has(id))
        // The server knows nothing of what is muted.
        .map((cloud) => (isMuted(cloud.type) ? { ...cloud, read: true } : cloud))
      // Compares only the two states; an entry that differs in text alone is left as it is.
      const changed = others.flatMap((cloud) => {
        const local = known.get(cloud.id)
        const isOther = local && (cloud.read !== local.read || cloud.archived !== local.archived)
        return isOther && isNewer(cloud, local) ? [withStateOf(cloud, local)] : []
      })
      // Only what was here before the request can be gone: an entry added while the answer was on
      // its way is not in `before`.
      const gone = findGone(before, fromCloud).filter((id) => !unsent.has(id))
      // The empty mark keeps what came from the cloud from being queued for it again; `undefined`
      // would bring in the default. Without any change nothing is written, and other windows stay
      // quiet.
      if (fresh.length + changed.length + gone.length) await write([...fresh, ...changed], gone, '')
      if (fresh.length) {
        // Published after the write, so that whoever hears of it finds the entries stored.
        eventBus.publish('notifications:received', { notifications: fresh })
        reportInfo({
          message: `Merged ${fresh.length} notifications from cloud`,
          source: 'notificationCenterService',
          context: { count: fresh.length },
        })
      }
      return fresh.length
    }),
  /** The newest first. */
  getAllNotifications: async ({ includeArchived = false } = {}): Promise<AppNotification[]> =>
    (await listForPeople())
      .filter(({ archived }) => includeArchived || !archived)
      .sort((a, b) => timeOf(b.createdAt) - timeOf(a.createdAt)),
  /** What was put away last comes first. */
  async getArchivedNotifications({
    limit = 100,
    offset = 0,
    type,
  }: {
    limit?: number
    offset?: number
    type?: string
  } = {}) {
    const archived = (await list()).filter((entry) => entry.archived && (!type || entry.type === type))
    archived.sort((a, b) => timeOf(b.archivedAt) - timeOf(a.archivedAt))
    // `total` counts before the cut: with 250 entries, an offset of 100 and the default limit, it
    // gives those at 100 to 199 and a total of 250.
    return { notifications: archived.slice(offset, offset + limit), total: archived.length }
  },
  /** Hears of changes in this and in other windows. */
  subscribe(listener: () => void): () => void {
    // Changes in other windows arrive only after `followNotifications` has been called, since its
    // handler leads to `tell`.
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

// Happens on import: before this module has loaded, the handler is not in place.
registerNotificationAddHandler(notificationCenterService.addNotification)

/** Counts anew, as after somebody has muted a category. */
export const countUnread = (): Promise<void> =>
  attempt('countUnread', 'The notifications could not be read', undefined, tell)

/** Counts what is unread, now and whenever another window changes something. */
export function followNotifications(): void {
  // Call this once; each call adds a listener that is never removed.
  window.addEventListener('storage', ({ key }) => {
    // The event names the full key in the storage, prefix included.
    if (key === storageNames.localPrefix + changeKey) void countUnread()
  })
  void countUnread()
}
