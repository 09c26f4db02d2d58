import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { createTimeCostSyncService, type TimeCostSyncService } from '@/data/time-tracking/timeCostSyncService'

/** The service for whoever is signed in; throws without a server. */
export async function timeCosts(): Promise<TimeCostSyncService> {
  const client = await loadBackendClient()
  if (!client) throw new Error('There is no server')
  return createTimeCostSyncService(client, getCurrentUid())
}
