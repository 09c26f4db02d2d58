import { reportError } from '@/shared/services/logger'

/** Whole percent of the quota from which on the user should make room. */
export const QUOTA_WARNING_THRESHOLD = 80

export interface StorageQuota {
  /** Bytes. */
  usage: number
  quota: number
  /** Whole percent. */
  percentage: number
}

export interface StorageHealth {
  indexedDb: boolean
  opfs: boolean
  quota: StorageQuota
  isHealthy: boolean
}

const source = (operation: string) => `storageHealthService.${operation}`

/** How much the browser gives us, and how much of it is used. */
export async function getStorageQuota(): Promise<StorageQuota> {
  try {
    const { usage = 0, quota = 0 } = (await navigator.storage?.estimate?.()) ?? {}
    return { usage, quota, percentage: quota ? Math.round((usage / quota) * 100) : 0 }
  } catch (error) {
    reportError({ message: 'Failed to get storage estimate', error, source: source('getStorageQuota') })
    return { usage: 0, quota: 0, percentage: 0 }
  }
}

/** Whether there is a database with room left. */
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
