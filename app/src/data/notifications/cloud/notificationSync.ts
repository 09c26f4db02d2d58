/*
 * Sends single notifications, their read and archive state and their deletion to the cloud table.
 * Exported operations put their work into the shared request queue, and the outcome comes back as
 * a `SyncResult` instead of a rejection. Updates and deletions run through `change`, while a push
 * has its own steps because it checks the session first. Both tell the circuit breaker how
 * requests went, which decides how long the queue waits before the next one.
 */
import { type BackendClient, needBackendClient } from '@/data/backendClient'
import { reportError, reportInfo } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import type { AppNotification } from '@/types'
import { toRow } from './notificationRow'
import { enqueue, noteFailure, noteSuccess } from './requestQueue'

/**
 * `success` means that the request gave no error, not that a row matched.
 */
export interface SyncResult {
  success: boolean
  error?: string
}

/**
 * Reads the message of plain error objects too: `{ message: 'down' }` gives 'down', and null gives
 * 'null'.
 */
export const textOf = (error: unknown): string =>
  error instanceof Error ? error.message : String((error as { message?: unknown })?.message ?? error)

interface Steps {
  /** What the step does, as reports name it: "sync read status". */
  does: string
  doing: string
  source: string
  context: object
  /** A failure that nobody foresaw counts only where this says so. */
  countsExceptions?: boolean
}

/** Carries out one change; every failure is reported and answered, none is thrown. */
export async function change(
  { does, doing, source, context, countsExceptions }: Steps,
  request: (client: BackendClient) => PromiseLike<{ error: unknown }>,
): Promise<SyncResult> {
  try {
    // Runs at once and doesn't queue itself. Callers do that, so one queued job can make several
    // changes.
    const { error } = await request(await needBackendClient())
    if (!error) {
      noteSuccess()
      return { success: true }
    }
    // An error in the answer counts towards the breaker in any case, unlike a thrown one below.
    noteFailure()
    reportError({ message: `Failed to ${does}`, error, source, context })
    return { success: false, error: textOf(error) }
  } catch (error) {
    if (countsExceptions) noteFailure()
    reportError({ message: `Exception ${doing}`, error, source, context })
    return { success: false, error: textOf(error) }
  }
}

/**
 * Call it when the request is about to go out: `updated_at`, and `read_at` where no `readAt` is
 * given, are the time of this call. Something read offline keeps its real time only if `readAt` is
 * passed along.
 */
export const readFields = (read: boolean, readAt?: string) => ({
  read,
  read_at: readAt ?? (read ? nowIso() : null),
  updated_at: nowIso(),
})
/**
 * Takes no time from outside, so `archived_at` is when the request is built; taking something out
 * of the archive clears it.
 */
export const archiveFields = (archived: boolean) => ({
  archived,
  archived_at: archived ? nowIso() : null,
  updated_at: nowIso(),
})

/**
 * Inserts the row unless this user already has one with the same `local_id`. Problems with the
 * session end it early and leave the breaker as it was; errors from the table and exceptions, also
 * those of `toRow`, count as failures.
 */
async function executePushNotification(
  notification: AppNotification,
  userId: string,
): Promise<SyncResult & { cloudId?: string }> {
  if (!userId) return { success: false, error: 'No user ID provided' }
  const context = { notificationId: notification.id, userId }
  const source = 'notificationSync.pushNotificationToCloud'
  try {
    const client = await needBackendClient()
    const { data: auth, error: authError } = await client.auth.getSession()
    const sessionUser = auth.session?.user.id
    if (authError || !sessionUser) return { success: false, error: 'Session expired or invalid' }
    // The account may have changed while the request waited in the queue, so the session is
    // compared when it is sent.
    if (sessionUser !== userId) return { success: false, error: 'User ID mismatch' }
    const { data, error } = await client
      .from('user_notifications')
      .upsert(toRow(notification, userId), { onConflict: 'user_id,local_id', ignoreDuplicates: true })
      .select('id')
    if (error) {
      noteFailure()
      reportError({ message: 'Failed to push notification to cloud', error, source, context })
      return { success: false, error: textOf(error) }
    }
    noteSuccess()
    // Empty when the row was there already: duplicates are ignored and answer no id, yet the push
    // succeeds.
    const cloudId = data[0]?.id
    reportInfo({
      message: 'Notification pushed to cloud via queue',
      source,
      context: { notificationId: notification.id, cloudId },
    })
    return { success: true, cloudId }
  } catch (error) {
    noteFailure()
    reportError({ message: 'Exception pushing notification to cloud', error, source, context })
    return { success: false, error: textOf(error) }
  }
}

/** An event that is announced again leaves its row as it is; only its state travels, by the operations below. */
export const pushNotificationToCloud = (notification: AppNotification, userId: string) =>
  enqueue(() => executePushNotification(notification, userId))

/**
 * Answered without queueing, so a call that lacks an id costs no pause and no failure.
 */
const missing: SyncResult = { success: false, error: 'Missing userId or localId' }

/**
 * The fields are built inside the request, hence after any wait in the queue. Both filters are
 * needed, as `local_id` is unique only together with `user_id`.
 */
export const syncReadStatus = async (localId: string, userId: string, read: boolean, readAt?: string) =>
  localId && userId
    ? enqueue(() =>
        change(
          {
            does: 'sync read status',
            doing: 'syncing read status',
            source: 'notificationSync.syncReadStatus',
            context: { localId, userId, read },
          },
          (client) =>
            client
              .from('user_notifications')
              .update(readFields(read, readAt))
              .eq('user_id', userId)
              .eq('local_id', localId),
        ),
      )
    : missing

export const syncArchiveStatus = async (localId: string, userId: string, archived: boolean) =>
  localId && userId
    ? enqueue(() =>
        change(
          {
            does: 'sync archive status',
            doing: 'syncing archive status',
            source: 'notificationSync.syncArchiveStatus',
            context: { localId, userId, archived },
          },
          (client) =>
            client
              .from('user_notifications')
              .update(archiveFields(archived))
              .eq('user_id', userId)
              .eq('local_id', localId),
        ),
      )
    : missing

/**
 * Deletes the row itself, unlike archiving, which only marks it.
 */
export const deleteNotificationFromCloud = async (localId: string, userId: string) =>
  localId && userId
    ? enqueue(() =>
        change(
          {
            does: 'delete notification from cloud',
            doing: 'deleting notification from cloud',
            source: 'notificationSync.deleteNotificationFromCloud',
            context: { localId, userId },
          },
          (client) =>
            client.from('user_notifications').delete().eq('user_id', userId).eq('local_id', localId),
        ),
      )
    : missing
