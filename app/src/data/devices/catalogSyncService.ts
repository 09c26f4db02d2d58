/*
 * Compares the backend's category versions with the stored ones and replaces the categories that
 * are behind. A full sync reads all versions first, then works through the categories in batches
 * and finally tells the listeners which ones changed hands. A failure within one category is
 * caught there, so the others go on. The time of the last completed run is kept in the settings
 * and holds back further runs for an hour.
 */
import { reportError, reportInfo } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { putCatalogDevices, readCategoryVersion } from './catalogDb'
import { type CatalogRemote, catalogRemote } from './catalogRemote'
import { DEVICE_CATEGORIES, type DeviceCategory } from './deviceCategories'

/**
 * `errors` holds failures of the run as a whole. A category that fails by itself is listed as
 * skipped, and its failure shows in `status`.
 */
export interface CatalogSyncResult {
  synced: DeviceCategory[]
  skipped: DeviceCategory[]
  errors: string[]
}

const cooldown = 60 * 60 * 1000
const batchSize = 4
const lastSyncSetting = 'catalogSyncedAt'

type Listener = (categories: readonly DeviceCategory[]) => void

/** Brings newer categories of the backend's catalogue onto the device. */
export function createCatalogSync(remote: CatalogRemote | null) {
  const listeners = new Set<Listener>()
  const status = new Map<DeviceCategory, 'syncing' | 'done' | 'error'>()
  let isRunning = false

  // True means that the backend was asked and answered, even with no rows; false means up to date,
  // no remote, or failed.
  async function syncCategory(category: DeviceCategory, remoteVersion: number): Promise<boolean> {
    try {
      const localVersion = await readCategoryVersion(category)
      if (!remote || localVersion >= remoteVersion) return false
      status.set(category, 'syncing')
      const devices = await remote.readDevices(category)
      // An empty answer must not wipe the stored rows. The version isn't raised either, so a later
      // sync asks again.
      if (devices.length > 0) {
        // Rows and version are written in one transaction, so the version never runs ahead of the
        // rows it describes.
        await putCatalogDevices(category, devices, { replaceAtVersion: remoteVersion })
        reportInfo({
          message: `[CatalogSync] Synced ${category}: ${devices.length} devices (v${localVersion} → v${remoteVersion})`,
        })
      }
      status.set(category, 'done')
      return true
    } catch (error) {
      status.set(category, 'error')
      reportError({
        message: `Failed to sync catalog category: ${category}`,
        error,
        source: 'catalogSyncService.syncCategory',
      })
      return false
    }
  }

  /** Asks at most every hour, and one at a time, unless forced. Never rejects. */
  async function syncAll({ force = false } = {}): Promise<CatalogSyncResult> {
    const nothing = () => ({ synced: [], skipped: [...DEVICE_CATEGORIES], errors: [] })
    // Without a stored time the difference counts from 1970 and is far above the cooldown. A
    // negative one, after the clock was set back, doesn't hold the sync back.
    const sinceLast = Date.now() - getSetting(lastSyncSetting, 0)
    if (!remote || (!force && (isRunning || (sinceLast >= 0 && sinceLast < cooldown)))) return nothing()
    const result: CatalogSyncResult = { synced: [], skipped: [], errors: [] }
    // Set before the first await, so a second unforced call already finds it true.
    isRunning = true
    try {
      const versions = await remote.readVersions()
      // Leaves before the time is stored, so the next call may ask again at once.
      if (Object.keys(versions).length === 0) return nothing()
      // Batches run one after another, which keeps it to four categories at a time: ten would go
      // as 4, 4 and 2.
      for (let start = 0; start < DEVICE_CATEGORIES.length; start += batchSize) {
        const batch = DEVICE_CATEGORIES.slice(start, start + batchSize)
        const isUpdated = await Promise.all(
          batch.map(async (category) => {
            const version = Object.hasOwn(versions, category) ? (versions[category] ?? 0) : 0
            return version > 0 && (await syncCategory(category, version))
          }),
        )
        // Promise.all keeps the order of its input, so an index means the same category in both
        // lists.
        for (const [index, category] of batch.entries())
          result[isUpdated[index] ? 'synced' : 'skipped'].push(category)
      }
      // Not reached when reading the versions fails, so that can be retried at once. After the
      // failure of a single category it is reached, and the retry waits for the cooldown or a
      // forced run.
      setSetting(lastSyncSetting, Date.now())
    } catch (error) {
      reportError({
        message: 'Failed to sync all catalog categories',
        error,
        source: 'catalogSyncService.syncAll',
      })
      result.errors.push(error instanceof Error ? error.message : 'Unknown error')
    } finally {
      isRunning = false
    }
    if (result.synced.length > 0) {
      reportInfo({
        message: `[CatalogSync] Sync complete: ${result.synced.length} updated, ${result.skipped.length} up-to-date`,
      })
      for (const listener of listeners) listener(result.synced)
    }
    return result
  }

  return {
    syncCategory,
    syncAll,
    /** How the latest fetch of each category went; those that were never fetched have none. */
    status: status as ReadonlyMap<DeviceCategory, 'syncing' | 'done' | 'error'>,
    /** Told the categories that a sync has brought up to date. */
    subscribe(listener: Listener): () => void {
      // In a set, the same function subscribed twice is called once, and one unsubscribe removes
      // it.
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

export const catalogSyncService = createCatalogSync(catalogRemote)
