import { reportError } from '@/shared/services/logger'
import type { AppNotification } from '@/types'
import type { SyncResult } from './cloud'
import { notificationDb } from './notificationDb'

type Cloud = typeof import('./cloud')

interface MirrorAccount {
  userId: string
  /** Whether the person's data may leave this device now. */
  maySend: () => boolean
}

/** Who is signed in: null for people without an account, undefined until that is known. */
let account: MirrorAccount | null | undefined

export const setMirrorAccount = (next: MirrorAccount | null): void => {
  account = next
}

/** How the changes of a moment are remembered until the cloud has them; undefined where nobody is signed in. */
export const newMark = (): string | undefined =>
  account !== null ? `${Date.now()}_${Math.random().toString(36).slice(2, 9)}` : undefined

/** Forgets marks that the cloud has confirmed, unless the same notification was changed again meanwhile. */
async function confirm(ids: readonly string[], mark: string): Promise<void> {
  const { store, done } = (await notificationDb.open()).transaction('unsent', 'readwrite')
  for (const id of ids) {
    if ((await store.get(id)) === mark) await store.delete(id)
  }
  await done
}

export interface Sending {
  ids: readonly string[]
  mark: string | undefined
  /** What is reported when it fails. */
  message: string
  source: string
}

/**
 * Tells the cloud of a change that this device has made. A failure changes nothing here: it stays marked, and is sent
 * when the network is back, or with the next start.
 */
export async function send(
  { ids, mark, message, source }: Sending,
  request: (cloud: Cloud, userId: string) => Promise<SyncResult>,
): Promise<void> {
  if (!mark || !account?.maySend()) return
  const { userId } = account
  try {
    const { success } = await request(await import('./cloud'), userId)
    if (success) await confirm(ids, mark)
  } catch (error) {
    reportError({ message, error, source, context: { notificationId: ids.join() } })
  }
}

/** A row that is there already keeps its words: only its state may be old. */
export async function pushWithState(
  cloud: Cloud,
  userId: string,
  stored: AppNotification,
): Promise<SyncResult> {
  const { id } = stored
  const pushed = await cloud.pushNotificationToCloud(stored, userId)
  if (!pushed.success || pushed.cloudId) return pushed
  const read = await cloud.syncReadStatus(id, userId, stored.read, stored.readAt)
  return read.success ? cloud.syncArchiveStatus(id, userId, stored.archived) : read
}

/** Sends what changed while the cloud could not be reached. */
export async function sendUnsent(): Promise<void> {
  const database = await notificationDb.open()
  for (const id of await database.getAllKeys('unsent')) {
    if (!account?.maySend()) return
    const mark = await database.get('unsent', id)
    const stored = await database.get('notifications', id)
    const sending = {
      ids: [id],
      mark,
      message: 'Failed to sync notification to cloud',
      source: 'cloudMirror',
    }
    await send(sending, (cloud, userId) =>
      stored ? pushWithState(cloud, userId, stored) : cloud.deleteNotificationFromCloud(id, userId),
    )
  }
}
