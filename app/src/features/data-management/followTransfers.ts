import { dayMs } from '@common/wallTime'
import { applyRemoteOffload, applyTransferRow, travellingKinds } from '@/core/data-management/remoteTransfers'
import { getRecords, subscribeToChanges, subscribeToRecords } from '@/core/records'
import { loadBackendClient } from '@/data/backendClient'
import { subscribeOffloadsRealtime } from '@/data/data-management/services/offloadRealtimeSubscription'
import { readAllRows, type TransferTable } from '@/data/data-management/services/transferRows'
import { type Offload, offloads } from '@/data/records/offloads'
import { transferSessions } from '@/data/records/transferSessions'
import { syncEngineState } from '@/data/sync'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { generateId } from '@/shared/utils/generateId'

/** Sessions are followed for three days: nobody copies cards in older ones. */
const followedForMs = 3 * dayMs
const mostFollowed = 50
const tables: readonly TransferTable[] = ['transfer_sessions', 'offloads']

/** What a device did may be older by its own clock than what the server knew by then. */
const clocksDifferMs = dayMs

const queue = async (key: string, ids: readonly string[]) => {
  if (ids.length) await enqueueSideEffect('copied-cards', { key, ids })
}

/** Without a network nobody follows a copy: then only its steps are worth a place in the queue. */
const isWorthSending = (before: object | undefined, after: object | undefined) =>
  syncEngineState.isOnline ||
  (before as Offload | undefined)?.status !== (after as Offload | undefined)?.status

/** Keeps sessions and copied cards in step with the account's other devices. Answers how to stop. */
export async function followTransfers(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}

  const stopSending = subscribeToChanges((changes, { received }) => {
    if (received) return
    for (const key of travellingKinds) {
      void queue(
        key,
        changes.flatMap((change) =>
          change.key === key && (key !== offloads.key || isWorthSending(change.before, change.after))
            ? change.id
            : [],
        ),
      )
    }
  })

  /**
   * Takes over what other devices did since this one looked last, and sends what the server lacks: a page that opens
   * without a network follows nothing yet, and cards are copied all the same.
   */
  const compare = async (table: TransferTable) => {
    const setting = `transfersCompared.${uid}.${table}`
    const since = getSetting<string>(setting, '')
    const from = since && new Date(Date.parse(since) - clocksDifferMs).toISOString()
    const known = new Map<unknown, number>()
    let latest = since
    await readAllRows(
      client,
      table,
      (rows) => (from ? rows.gte('changed_at', from) : rows),
      (rows) => {
        for (const row of rows) {
          applyTransferRow(table, row)
          known.set(row.id, Date.parse(String(row.updated_at)))
        }
        latest = String(rows.at(-1)?.changed_at)
      },
    )
    const kind = table === 'offloads' ? offloads : transferSessions
    const lacking = getRecords(kind as typeof offloads).filter(({ id, updatedAt, deletedAt }) => {
      const sentAt = known.get(id)
      if (sentAt !== undefined) return sentAt < Date.parse(updatedAt)
      return from ? updatedAt >= from : !deletedAt
    })
    await queue(
      kind.key,
      lacking.map(({ id }) => id),
    )
    setSetting(setting, latest)
  }
  const look = async () => {
    try {
      for (const table of tables) await compare(table)
    } catch (error) {
      reportWarn({ message: 'Copied cards could not be read', error, source: 'followTransfers' })
    }
  }

  let followed = ''
  let stopFollowing = () => {}
  const followYoung = () => {
    const youngest = Date.now() - followedForMs
    const ids = getRecords(transferSessions)
      .filter(({ deletedAt, updatedAt }) => !deletedAt && Date.parse(updatedAt ?? '') > youngest)
      .slice(-mostFollowed)
      .map(({ id }) => id)
    if (ids.join() === followed) return
    followed = ids.join()
    stopFollowing()
    stopFollowing = subscribeOffloadsRealtime({
      backendClient: client,
      transferSessionIds: ids,
      applyRemoteOffload,
    })
  }

  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const table = 'transfer_sessions'
  const channel = client
    .channel(`transfers:${uid}:${generateId()}`)
    .on('postgres_changes', { event: '*', schema: 'public', table }, (change) =>
      applyTransferRow(table, change.new),
    )
    .subscribe((status) => {
      if (status === 'SUBSCRIBED') void look()
    })
  const stopWatching = subscribeToRecords([transferSessions.key], followYoung)
  followYoung()
  return () => {
    stopSending()
    stopWatching()
    stopFollowing()
    void client.removeChannel(channel)
  }
}
