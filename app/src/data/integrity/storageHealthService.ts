import { countDatabaseRows } from '@/data/persistence'
import { type SyncStatus, syncEngineState } from '@/data/sync'
import { reportError } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'

/** Whole percent of the quota from which on the user should make room. */
export const QUOTA_WARNING_THRESHOLD = 80

export interface StorageQuota {
  /** Bytes. */
  usage: number
  quota: number
  /** Whole percent. */
  percentage: number
}

export interface SyncQueueStatus {
  pendingCount: number
  isOnline: boolean
  status: SyncStatus
  isProcessing: boolean
}

export interface StorageHealth {
  indexedDb: boolean
  opfs: boolean
  quota: StorageQuota
  isHealthy: boolean
}

const source = (operation: string) => `storageHealthService.${operation}`

export async function getStorageQuota(): Promise<StorageQuota> {
  try {
    const { usage = 0, quota = 0 } = (await navigator.storage?.estimate?.()) ?? {}
    return { usage, quota, percentage: quota ? Math.round((usage / quota) * 100) : 0 }
  } catch (error) {
    reportError({ message: 'Failed to get storage estimate', error, source: source('getStorageQuota') })
    return { usage: 0, quota: 0, percentage: 0 }
  }
}

export async function getSyncQueueStatus(): Promise<SyncQueueStatus> {
  const { isOnline, currentStatus: status, isProcessingOutbox: isProcessing } = syncEngineState
  try {
    const pendingCount = await countDatabaseRows(storageNames.databases.sync, ['outbox'])
    return { pendingCount, isOnline, status, isProcessing }
  } catch (error) {
    reportError({
      message: 'Failed to get sync queue status',
      error,
      source: source('getSyncQueueStatus'),
    })
    return { pendingCount: 0, isOnline, status, isProcessing: false }
  }
}

export async function getStorageHealth(): Promise<StorageHealth> {
  const quota = await getStorageQuota()
  const indexedDb = typeof indexedDB !== 'undefined'
  return {
    indexedDb,
    opfs: typeof navigator.storage?.getDirectory === 'function',
    quota,
    isHealthy: indexedDb && quota.percentage < QUOTA_WARNING_THRESHOLD,
  }
}
