import { type IDBPDatabase, openDB } from 'idb'
import { reportWarn } from '@/shared/services/logger'
import { registerDatabaseCloser, storageNames } from '@/shared/services/storageNames'
import { isRecord, isSafeKey, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceCatalog, OpenRecord } from '@/types'
import { assembleCatalog } from './assembleCatalog'
import recordingMediaBrands from './catalog/recordingMediaBrands.json'
import recordingMediaSizes from './catalog/recordingMediaSizes.json'
import { DEVICE_CATEGORIES, type DeviceCategory, isReservedName } from './deviceCategories'

/**
 * The device's copy of the backend's catalogue: one store for each category, and one with the version at which
 * each category was fetched. Devices of grouped categories name their group in `subcategory`.
 */
const schemaVersion = 1
const versionStore = 'versions'
const { catalog: databaseName } = storageNames.databases

let opening: Promise<IDBPDatabase> | undefined

export function openCatalogDb(): Promise<IDBPDatabase> {
  if (typeof indexedDB === 'undefined') return Promise.reject(new Error('IndexedDB is not available'))
  if (opening) return opening
  const forget = () => {
    opening = undefined
  }
  opening = openDB(databaseName, schemaVersion, {
    upgrade(db) {
      for (const category of DEVICE_CATEGORIES) {
        if (!db.objectStoreNames.contains(category)) db.createObjectStore(category, { keyPath: 'id' })
      }
      if (!db.objectStoreNames.contains(versionStore)) db.createObjectStore(versionStore)
    },
    blocking(_currentVersion, _blockedVersion, event) {
      forget()
      ;(event.target as IDBDatabase).close()
    },
    terminated: forget,
  })
  opening.catch(forget)
  return opening
}

registerDatabaseCloser(databaseName, async () => {
  const connection = await opening
  opening = undefined
  connection?.close()
})

/**
 * Writes rows of one category. With `replaceAtVersion` they take the place of all older ones, in the same
 * transaction: readers see the old category or the new one, never an empty one.
 */
export async function putCatalogDevices(
  category: DeviceCategory,
  devices: readonly CatalogDevice[],
  { replaceAtVersion }: { replaceAtVersion?: number } = {},
): Promise<void> {
  const invalid = devices.filter((device) => typeof device.id !== 'string' || !device.id).length
  if (invalid > 0)
    throw new Error(`[catalogDb] ${invalid} device(s) missing required 'id' field in category "${category}"`)
  const db = await openCatalogDb()
  const transaction = db.transaction([category, versionStore], 'readwrite')
  const store = transaction.objectStore(category)
  const writes: Promise<unknown>[] = [transaction.done]
  if (replaceAtVersion !== undefined) {
    writes.push(store.clear(), transaction.objectStore(versionStore).put(replaceAtVersion, category))
  }
  for (const device of devices) writes.push(store.put(device))
  await Promise.all(writes)
}

/** The version at which a category was last fetched; 0 when it never was. */
export async function readCategoryVersion(category: DeviceCategory): Promise<number> {
  const version: unknown = await (await openCatalogDb()).get(versionStore, category)
  return typeof version === 'number' ? version : 0
}

/** A row that stands for a group of cables and holds them in its attributes. */
export const isCableGroup = (row: CatalogDevice): boolean =>
  ['fiz', 'power', 'video'].includes(String(row.name)) &&
  isRecord(row.attributes) &&
  (row.subcategory === 'cables' || Object.values(row.attributes).some(isRecord))

/** Where a row of a grouped category stands: "cables_power" is the group `power` of `cables`. */
function pathOf(category: string, row: CatalogDevice): string[] {
  const group = String(row.subcategory ?? '')
  if (category === 'accessories') {
    if (isCableGroup(row)) return ['cables']
    if (group.startsWith('cables_')) return ['cables', group.slice('cables_'.length)]
  }
  return category === 'fiz' || category === 'accessories' ? [group || 'other'] : []
}

function tableOf(category: string, rows: readonly CatalogDevice[]): OpenRecord {
  const table: OpenRecord = {}
  for (const row of rows) {
    const name = row.name || String(row.id)
    const path = pathOf(category, row)
    if ((!isCableGroup(row) && isReservedName(name)) || !path.every(isSafeKey)) continue
    let place = table
    for (const segment of path) {
      const next = ownValue(place, segment) ?? {}
      place[segment] = next
      place = next as OpenRecord
    }
    place[name] = isCableGroup(row) ? { ...(ownValue(place, name) as OpenRecord), ...row.attributes } : row
  }
  return table
}

/** The whole stored catalogue, with the categories that have no rows. */
export async function loadFromCatalogDb(): Promise<{
  catalog: DeviceCatalog
  missing: DeviceCategory[]
  total: number
}> {
  const db = await openCatalogDb()
  const stores = await Promise.all(
    DEVICE_CATEGORIES.map(async (category) => {
      try {
        return { category, rows: (await db.getAll(category)) as CatalogDevice[] }
      } catch (error) {
        // An unreadable store costs its own category only; it counts as missing.
        reportWarn({ message: `[DeviceCatalog] Failed to read ${category} from IDB`, error })
        return { category, rows: [] }
      }
    }),
  )
  const filled = stores.filter(({ rows }) => rows.length > 0)
  return {
    catalog: assembleCatalog(DEVICE_CATEGORIES, [
      ...filled.map(({ category, rows }) => ({ [category]: tableOf(category, rows) })),
      recordingMediaBrands,
      recordingMediaSizes,
    ]),
    missing: stores.filter(({ rows }) => rows.length === 0).map(({ category }) => category),
    total: filled.reduce((sum, { rows }) => sum + rows.length, 0),
  }
}
