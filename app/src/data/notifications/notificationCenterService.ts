import { reportError, reportInfo } from '@/shared/services/logger'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'
import { notificationState } from '@/shared/services/notificationState'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { nowIso } from '@/shared/utils/plain'
import type { AppNotification, NewNotification } from '@/types'
import { notificationDb } from './notificationDb'

const dayMs = 86_400_000
const mostActive = 200
const activeForMs = 30 * dayMs
const archivedForMs = 90 * dayMs

/** Announced again, these ask again, whatever became of them before. */
const startsAfresh: ReadonlySet<string> = new Set(['invite', 'conflict'])

const listeners = new Set<() => void>()
const changeKey = 'notifications-changed'

const list = async () => (await notificationDb.open()).getAll('notifications')
const read = async (id: string) => (await notificationDb.open()).get('notifications', id)
const time = (iso: string | undefined) => Date.parse(iso ?? '') || 0

async function write(changed: readonly AppNotification[], removed: readonly string[] = []): Promise<void> {
  const database = await notificationDb.open()
  const { store, done } = database.transaction('notifications', 'readwrite')
  await Promise.all([
    ...changed.map((notification) => store.put(notification)),
    ...removed.map((id) => store.delete(id)),
    done,
  ])
  appStorage.set(changeKey, String(Date.now())) // other windows hear of it
  await tell()
}

async function tell() {
  const unread = (await list()).filter((entry) => !entry.read && !entry.archived).length
  notificationState.setState({ unread })
  for (const listener of listeners) listener()
}

/** Nothing that tells people something may break what it tells of. */
async function attempt<T>(operation: string, message: string, failed: T, work: () => Promise<T>): Promise<T> {
  try {
    return await work()
  } catch (error) {
    reportError({ message, error, source: `notificationCenterService.${operation}` })
    return failed
  }
}

async function change(id: string, fields: Partial<AppNotification>): Promise<boolean> {
  const stored = await read(id)
  if (stored) await write([{ ...stored, ...fields }])
  return true
}

/** Archives what is too much or too old, and deletes what was archived long ago. */
async function archiveOldNotifications(): Promise<void> {
  await attempt('archiveOldNotifications', 'Failed to archive old notifications', undefined, async () => {
    const all = await list()
    const now = Date.now()
    const leaving = all
      .filter(({ archived }) => !archived)
      .sort((a, b) => time(b.createdAt) - time(a.createdAt))
      .filter(({ createdAt }, index) => index >= mostActive || now - time(createdAt) > activeForMs)
    if (!leaving.length) return
    const archivedAt = nowIso()
    const expired = all.filter(
      (entry) => entry.archived && entry.archivedAt && now - time(entry.archivedAt) > archivedForMs,
    )
    await write(
      leaving.map((entry) => ({ ...entry, archived: true, archivedAt })),
      expired.map(({ id }) => id),
    )
    reportInfo({
      message: `Archived ${leaving.length} old notifications`,
      source: 'notificationCenterService',
    })
  })
}

/** Everything that the application has to tell its user, kept on the device and the same in all windows. */
export const notificationCenterService = {
  /** An event that is announced again stays read or archived. Null where it could not be kept. */
  addNotification: ({ id, ...fields }: NewNotification): Promise<AppNotification | null> =>
    attempt('addNotification', 'Failed to add notification', null, async () => {
      const known = id && !startsAfresh.has(fields.type) ? await read(id) : undefined
      const notification: AppNotification = {
        ...fields,
        id: id ?? `notif_${Date.now()}_${Math.random().toString(36).slice(2, 9)}`,
        createdAt: nowIso(),
        read: known?.read === true,
        archived: known?.archived === true,
        ...(known?.read && known.readAt && { readAt: known.readAt }),
        ...(known?.archived && known.archivedAt && { archivedAt: known.archivedAt }),
        metadata: fields.metadata ?? {},
      }
      await write([notification])
      await archiveOldNotifications()
      return notification
    }),
  markAsRead: (id: string) =>
    attempt('markAsRead', 'Failed to mark notification as read', false, () =>
      change(id, { read: true, readAt: nowIso() }),
    ),
  markAllAsRead: () =>
    attempt('markAllAsRead', 'Failed to mark all as read', false, async () => {
      const readAt = nowIso()
      const unread = (await list()).filter((entry) => !entry.read && !entry.archived)
      if (unread.length) await write(unread.map((entry) => ({ ...entry, read: true, readAt })))
      return true
    }),
  archiveNotification: (id: string) =>
    attempt('archiveNotification', 'Failed to archive notification', false, () =>
      change(id, { archived: true, archivedAt: nowIso() }),
    ),
  unarchiveNotification: (id: string) =>
    attempt('unarchiveNotification', 'Failed to unarchive notification', false, () =>
      change(id, { archived: false, archivedAt: undefined }),
    ),
  deleteNotification: (id: string) =>
    attempt('deleteNotification', 'Failed to delete notification', false, async () => {
      if (await read(id)) await write([], [id])
      return true
    }),
  /** The newest first. */
  getAllNotifications: async ({ includeArchived = false } = {}): Promise<AppNotification[]> =>
    (await list())
      .filter(({ archived }) => includeArchived || !archived)
      .sort((a, b) => time(b.createdAt) - time(a.createdAt)),
  /** Hears of changes in this and in other windows. */
  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

registerNotificationAddHandler(notificationCenterService.addNotification)

/** Counts what is unread, now and whenever another window changes something. */
export function followNotifications(): void {
  const look = () =>
    void attempt('followNotifications', 'The notifications could not be read', undefined, () => tell())
  window.addEventListener('storage', ({ key }) => {
    if (key === storageNames.localPrefix + changeKey) look()
  })
  look()
}
