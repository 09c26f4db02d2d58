import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import type { TimeCostSyncService } from './timeCostSyncService'

/** The service for whoever is signed in; throws without a server. */
export async function loadTimeCosts(): Promise<TimeCostSyncService> {
  const [client, { createTimeCostSyncService }] = await Promise.all([
    loadBackendClient(),
    import('./timeCostSyncService'),
  ])
  if (!client) throw new Error('There is no server')
  return createTimeCostSyncService(client, getCurrentUid())
}
