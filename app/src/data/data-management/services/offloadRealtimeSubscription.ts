import type { SupabaseClient } from '@supabase/supabase-js'
import { reportWarn } from '@/shared/services/logger'
import type { Offload } from '../../records/offloads'
import { mapOffloadRow } from '../mapOffloadRow'
import { readAllRows } from './transferRows'

const source = 'offloadRealtimeSubscription'

interface SubscriptionArguments {
  backendClient: SupabaseClient
  transferSessionIds: readonly string[]
  /** Keeps a record that came from another device, or from the server. */
  applyRemoteOffload: (offload: Offload) => unknown
  onEvent?: (offload: Offload, eventType: string) => void
}

/** Follows the copies of some sessions while their cards are copied elsewhere. Answers how to stop. */
export function subscribeOffloadsRealtime(given: SubscriptionArguments): () => void {
  if (typeof given !== 'object' || !given)
    throw new Error('subscribeOffloadsRealtime: args must be an object')
  const { backendClient: client, transferSessionIds: ids, applyRemoteOffload, onEvent } = given
  if (typeof client?.channel !== 'function')
    throw new Error('subscribeOffloadsRealtime: backendClient.channel is required')
  if (!Array.isArray(ids) || !ids.length) return () => {}
  const followed = new Set(ids)

  const apply = (row: unknown): Offload | null => {
    const offload = mapOffloadRow(row)
    if (!offload || !followed.has(offload.transferSessionId)) return null
    applyRemoteOffload(offload)
    return offload
  }
  /** What happened before the channel stood, or while it was broken. */
  const resync = () =>
    readAllRows(
      client,
      'offloads',
      (rows) => rows.in('transfer_session_id', ids),
      (rows) => {
        for (const row of rows) apply(row)
      },
    ).catch((error: unknown) => reportWarn({ message: 'Copies could not be read anew', error, source }))

  const filter = `transfer_session_id=in.(${ids.map((id) => `"${id.replace(/["\\]/g, '\\$&')}"`).join(',')})`
  const channel = client
    .channel(`dmt-offloads-${[...ids].sort().join('-')}`)
    .on('postgres_changes', { event: '*', schema: 'public', table: 'offloads', filter }, (change) => {
      try {
        const offload = apply(Object.keys(change.new).length ? change.new : change.old)
        if (offload) onEvent?.(offload, change.eventType)
      } catch (error) {
        // One bad row must not end the stream.
        reportWarn({ message: 'A copied card could not be taken over', error, source })
      }
    })
    .subscribe((status) => {
      if (status === 'SUBSCRIBED') void resync()
    })
  return () => void client.removeChannel(channel)
}
