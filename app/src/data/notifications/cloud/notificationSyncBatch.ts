/*
 * Changes many rows of one user with few requests. Read and archive state go through `changeAll`,
 * which splits the ids into chunks and hands each to `change`; old notifications are archived by
 * one update that picks its rows by date. Each operation takes a single place in the request
 * queue, however many requests it makes.
 */
import { needBackendClient } from '@/data/backendClient'
import { reportError, reportInfo } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { archiveFields, change, readFields, type SyncResult, textOf } from './notificationSync'
import { enqueue } from './requestQueue'

/**
 * The most ids that one request names: 120 ids go out as 50, 50 and 20.
 */
const chunkSize = 50
/** The library's own `in` leaves quotation marks as they are. */
const quoted = (text: string) => `"${text.replace(/["\\]/g, '\\$&')}"`

interface Batch {
  operation: string
  what: string
  localIds: readonly string[]
  userId: string
  context: object
}

/** Changes rows in the order of the ids; what was written before a failure stays. */
async function changeAll(
  { operation, what, localIds, userId, context }: Batch,
  fields: () => object,
): Promise<SyncResult> {
  // An empty list is answered as a failure, so callers with nothing to send should not call.
  if (!userId || !localIds.length) return { success: false, error: 'Missing userId or localIds' }
  // The chunks share one queued job, so the queue's pauses fall before and after the batch, not
  // between chunks. Queueing a chunk from in here and awaiting it would block forever, since the
  // queue waits for this job to end.
  return enqueue(async () => {
    let result: SyncResult = { success: true }
    // The first failed chunk ends the loop, and its result is the answer for the whole batch.
    for (let start = 0; result.success && start < localIds.length; start += chunkSize) {
      const chunk = localIds.slice(start, start + chunkSize)
      result = await change(
        {
          does: `batch sync ${what}`,
          doing: `batch syncing ${what}`,
          source: `notificationSyncBatch.${operation}`,
          context: { count: localIds.length, chunkSize: chunk.length, userId, ...context },
          countsExceptions: true,
        },
        (client) =>
          client
            .from('user_notifications')
            .update(fields())
            .eq('user_id', userId)
            .filter('local_id', 'in', `(${chunk.map(quoted).join()})`),
      )
    }
    return result
  })
}

export const batchSyncReadStatus = (
  localIds: readonly string[],
  userId: string,
  read: boolean,
  readAt?: string,
): Promise<SyncResult> =>
  changeAll(
    { operation: 'batchSyncReadStatus', what: 'read status', localIds, userId, context: { read } },
    () => readFields(read, readAt),
  )

export const batchSyncArchiveStatus = (
  localIds: readonly string[],
  userId: string,
  archived: boolean,
): Promise<SyncResult> =>
  changeAll(
    { operation: 'batchSyncArchiveStatus', what: 'archive status', localIds, userId, context: { archived } },
    () => archiveFields(archived),
  )

/** Puts away what no device has put away for weeks. */
export async function batchArchiveOldNotifications(
  userId: string,
  days = 30,
): Promise<SyncResult & { archivedCount: number }> {
  // Checked before queueing, so a missing user costs no request.
  if (!userId) return { success: false, archivedCount: 0, error: 'No user ID provided' }
  const source = 'notificationSyncBatch.batchArchiveOldNotifications'
  const context = { userId, days }
  // Reports and answers a failure but leaves the circuit breaker untouched, as does a success
  // here.
  const fail = (message: string, error: unknown) => {
    reportError({ message, error, source, context })
    return { success: false, archivedCount: 0, error: textOf(error) }
  }
  return enqueue(async () => {
    try {
      const before = new Date()
      // `setDate` carries over into earlier months: 30 days before 2 March 2026 is day -28, which
      // becomes 31 January.
      before.setDate(before.getDate() - days)
      // Taken once, so `archived_at` and `updated_at` are equal in all rows of this run.
      const now = nowIso()
      const { data, error } = await (await needBackendClient())
        .from('user_notifications')
        .update({ archived: true, archived_at: now, updated_at: now })
        .eq('user_id', userId)
        .eq('archived', false)
        .lt('created_at', before.toISOString())
        .select('id')
      if (error) return fail('Failed to batch archive old notifications', error)
      // `select('id')` makes the update return the rows it changed, which is what gets counted.
      const archivedCount = data.length
      reportInfo({
        message: `Archived ${archivedCount} old notifications`,
        source,
        context: { ...context, archivedCount },
      })
      return { success: true, archivedCount }
    } catch (error) {
      return fail('Exception batch archiving old notifications', error)
    }
  })
}
