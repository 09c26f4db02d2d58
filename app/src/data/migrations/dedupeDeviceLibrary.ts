import { isEmpty, isRecord } from '@/shared/utils/plain'
import { list, mapList, text } from '@/shared/utils/shape'
import type { AppState, DeviceLibraryState, EntityRecord, LibraryItem } from '@/types'
import { mapIds } from '../normalizers/mapIds'
import type { Migration } from './index'

export const DEDUPE_DEVICE_LIBRARY_VERSION = 250

type IdMap = ReadonlyMap<string, string>

const identityFields = ['brand', 'name', 'category', 'subcategory', 'stockDeviceId'] as const
const identityOf = (item: LibraryItem): string =>
  identityFields.map((field) => text(item[field]).trim().replace(/\s+/g, ' ').toLowerCase()).join('\u0000')

const volatileFields = new Set(['id', 'dateAdded', 'createdAt', 'updatedAt', ...identityFields])

/** Two devices of one name are the same only when nothing that was entered for one contradicts the other. */
const agrees = (kept: LibraryItem, other: LibraryItem): boolean =>
  Object.keys(other).every(
    (field) =>
      volatileFields.has(field) ||
      isEmpty(kept[field]) ||
      isEmpty(other[field]) ||
      JSON.stringify(kept[field]) === JSON.stringify(other[field]),
  )

const fillGaps = (kept: LibraryItem, other: LibraryItem): LibraryItem => {
  const gaps = Object.entries(other).filter(([field, value]) => isEmpty(kept[field]) && !isEmpty(value))
  return gaps.length ? { ...kept, ...Object.fromEntries(gaps) } : kept
}

function dedupeItems(items: readonly LibraryItem[]): { items: LibraryItem[]; survivors: IdMap } {
  const kept: LibraryItem[] = []
  const placesByIdentity = new Map<string, number[]>()
  const survivors = new Map<string, string>()
  for (const item of items) {
    const identity = isRecord(item) && text(item.name).trim() ? identityOf(item) : null
    const places = (identity !== null && placesByIdentity.get(identity)) || []
    const place = places.find((other) => agrees(kept[other] as LibraryItem, item))
    if (identity === null || place === undefined) {
      if (identity !== null) placesByIdentity.set(identity, [...places, kept.length])
      kept.push(item)
      continue
    }
    const survivor = kept[place] as LibraryItem
    kept[place] = fillGaps(survivor, item)
    if (item.id !== survivor.id) survivors.set(item.id, survivor.id)
  }
  return { items: kept, survivors }
}

const referenceFields = new Set(['deviceLibraryItemId', 'device_library_item_id'])

/** Replaces removed device ids at any depth; what holds none comes back as the same object. */
const repoint = <T>(value: T, survivors: IdMap, count?: () => void): T =>
  mapIds(value, (id, field) => {
    const survivor = referenceFields.has(field) ? survivors.get(id as string) : undefined
    if (survivor) count?.()
    return survivor ?? id
  })

export function remapRentalTransactionDeviceIds<T extends EntityRecord>(
  rentalTransactions: T[],
  survivors: IdMap,
): { rentalTransactions: T[]; remappedRefs: number } {
  let remappedRefs = 0
  if (!rentalTransactions?.length || !survivors.size) return { rentalTransactions, remappedRefs }
  const remapped = mapList(rentalTransactions, (transaction) => {
    if (!isRecord(transaction)) return transaction
    const items = repoint(transaction.items, survivors, () => remappedRefs++)
    return items === transaction.items ? transaction : { ...transaction, items }
  })
  return { rentalTransactions: remapped, remappedRefs }
}

export function migrateDedupeDeviceLibrary(state: AppState): Partial<AppState> {
  const { deviceLibrary, projects, templates, projectVersions, ownedGear, rentalTransactions } = state
  const version = DEDUPE_DEVICE_LIBRARY_VERSION
  if (!Array.isArray(deviceLibrary?.items)) return { version }
  const { items, survivors } = dedupeItems(deviceLibrary.items)
  if (items.length === deviceLibrary.items.length) return { version }
  const library: DeviceLibraryState = { ...deviceLibrary, items }
  if (Array.isArray(deviceLibrary.favoriteIds))
    library.favoriteIds = [...new Set(deviceLibrary.favoriteIds.map((id) => survivors.get(id) ?? id))]
  return {
    deviceLibrary: library,
    projects: repoint(projects, survivors),
    version,
    ...(ownedGear && { ownedGear: repoint(ownedGear, survivors) }),
    ...(templates && { templates: repoint(templates, survivors) }),
    ...(projectVersions !== undefined && { projectVersions: repoint(projectVersions, survivors) }),
    ...('rentalTransactions' in state && {
      rentalTransactions: remapRentalTransactionDeviceIds(list<EntityRecord>(rentalTransactions), survivors)
        .rentalTransactions,
    }),
  }
}

/** Takes doubles out of the device library; whatever named one of them names the other. */
export default {
  version: DEDUPE_DEVICE_LIBRARY_VERSION,
  migrate: migrateDedupeDeviceLibrary,
} satisfies Migration
