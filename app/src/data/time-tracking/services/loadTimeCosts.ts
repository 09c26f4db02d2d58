import { getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import type { TimeCostSyncService } from './timeCostSyncService'

/** The service for whoever is signed in; throws without a server. */
export async function loadTimeCosts(): Promise<TimeCostSyncService> {
  const [client, { createTimeCostSyncService }] = await Promise.all([
    needBackendClient(),
    import('./timeCostSyncService'),
  ])
  return createTimeCostSyncService(client, getCurrentUid())
}
