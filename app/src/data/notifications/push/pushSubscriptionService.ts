/*
 * Stores the push subscriptions of users' devices in one table and turns the server's key into the
 * bytes a browser subscribes with. The functions that touch the table first demand a client and
 * filled arguments, then send a single query; errors go to `fail`, except for one code when
 * pruning. Registering normalizes the subscription before it builds the row, so an endpoint and
 * both keys are there as strings.
 */
import { demandFilled, demandTables, refuseWith, type Tables } from '@/data/backendClient/tableService'
import { isRecord, nowIso } from '@/shared/utils/plain'

const table = 'push_subscriptions'
const fail = refuseWith('pushSubscriptionService', 'push subscription')

type Client = Tables | null | undefined

/** A subscription in its usual shape; null for what no message can be sent to. */
export function normalizePushSubscription(
  subscription: unknown,
): { endpoint: string; subscriptionJson: string } | null {
  if (typeof subscription !== 'object' || !subscription) return null
  const { toJSON } = subscription as { toJSON?: () => unknown }
  // `toJSON` was taken off its object, so it is called with the subscription as `this`, which a
  // browser's own method needs. A plain object without it is read as it is.
  const form = typeof toJSON === 'function' ? toJSON.call(subscription) : subscription
  if (!isRecord(form) || !isRecord(form.keys)) return null
  const { endpoint, keys } = form
  if (typeof endpoint !== 'string' || !endpoint) return null
  if (typeof keys.p256dh !== 'string' || typeof keys.auth !== 'string') return null
  return { endpoint, subscriptionJson: JSON.stringify(form) }
}

interface Registration {
  backendClient: Client
  userId: string
  subscription: unknown
  /** The language in which the server writes to this device. */
  language?: 'en' | 'de'
  /** Types of notifications that this device does not want. */
  mutedTypes?: readonly string[]
}

export async function registerPushSubscription({
  backendClient,
  userId,
  subscription,
  language,
  mutedTypes,
}: Registration) {
  const client = demandTables('registerPushSubscription', backendClient)
  demandFilled('registerPushSubscription', { userId })
  const normal = normalizePushSubscription(subscription)
  if (!normal)
    throw new Error('registerPushSubscription: subscription must have endpoint + keys.p256dh + keys.auth')
  // Without `language` or `mutedTypes` the row has no such column at all. An empty `mutedTypes` is
  // still sent, since `[]` is truthy: that is how a device mutes nothing again.
  const row = {
    user_id: userId,
    endpoint: normal.endpoint,
    subscription_json: normal.subscriptionJson,
    ...(language && { language }),
    ...(mutedTypes && { muted_types: mutedTypes }),
    updated_at: nowIso(),
  }
  // The pair of user and endpoint decides: registering it again updates its row instead of adding
  // a second.
  const { data, error } = await client
    .from(table)
    .upsert(row, { onConflict: 'user_id,endpoint' })
    .select('user_id, endpoint, subscription_json')
    .single()
  if (error || !data) return fail('registerPushSubscription', 'register', error)
  return data
}

interface Subscribed {
  backendClient: Client
  userId: string
  endpoint: string
}

export async function unregisterPushSubscription({ backendClient, userId, endpoint }: Subscribed) {
  const client = demandTables('unregisterPushSubscription', backendClient)
  demandFilled('unregisterPushSubscription', { userId, endpoint })
  const { error } = await client.from(table).delete().eq('user_id', userId).eq('endpoint', endpoint)
  if (error) fail('unregisterPushSubscription', 'unregister', error)
}

/** Removes an endpoint that the browser has replaced. The server removes those of other people. */
export async function pruneGonePushSubscription({ backendClient, endpoint }: Omit<Subscribed, 'userId'>) {
  const client = demandTables('pruneGonePushSubscription', backendClient)
  demandFilled('pruneGonePushSubscription', { endpoint })
  const { error } = await client.from(table).delete().eq('endpoint', endpoint)
  // `pruned: true` means that the delete met no error; it does not count the rows.
  if (error?.code === 'PGRST116') return { pruned: false }
  if (error) return fail('pruneGonePushSubscription', 'prune', error)
  return { pruned: true }
}

/** The server's public key, as the browser wants it. */
export function vapidKeyToUint8Array(key: string): Uint8Array<ArrayBuffer> {
  if (typeof key !== 'string' || !key)
    throw new Error('vapidKeyToUint8Array: input must be a non-empty string')
  // `atob` knows `+` and `/` but not their URL-safe forms. Padding fills up to a multiple of four:
  // 87 characters get one `=`, 88 get none.
  const padded = key.padEnd(Math.ceil(key.length / 4) * 4, '=')
  return Uint8Array.from(atob(padded.replaceAll('-', '+').replaceAll('_', '/')), (sign) => sign.charCodeAt(0))
}
