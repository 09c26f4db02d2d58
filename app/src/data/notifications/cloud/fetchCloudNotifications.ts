/*
 * Asks for one user's rows up to `mostFetched` and turns each into the app's own shape; a failed
 * request throws, so it can't pass for an empty list.
 */
import { needBackendClient } from '@/data/backendClient'
import type { AppNotification } from '@/types'
import { mostFetched } from './mostFetched'
import { fromRow } from './notificationRow'

/** The newest of a person's notifications, from all devices. */
export async function fetchCloudNotifications(userId: string): Promise<AppNotification[]> {
  const { data } = await (await needBackendClient())
    .from('user_notifications')
    .select()
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .limit(mostFetched)
    .throwOnError()
  return data.map(fromRow)
}
