import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import type { GearItem, LibraryItem } from '@/types'

const byName = (devices: readonly LibraryItem[]) => {
  const ids = new Map<string, string>()
  for (const { name, id } of devices) {
    if (name && !ids.has(name)) ids.set(name, id)
  }
  return ids
}

/**
 * Links rows that name no library device to the one of their exact name, the user's own first. What the library
 * lacks becomes a new custom device, which the caller adds to it.
 */
export function ensureLibraryDevicesForItems({
  items,
  categoryName,
  customDevices,
  stockDevices,
}: {
  items: readonly GearItem[]
  categoryName?: string
  customDevices: readonly LibraryItem[]
  stockDevices: readonly LibraryItem[]
}): { items: GearItem[]; newCustomDevices: LibraryItem[] } {
  const custom = byName(customDevices)
  const stock = byName(stockDevices)
  const newCustomDevices: LibraryItem[] = []
  const link = (item: GearItem): GearItem => {
    const name = typeof item?.name === 'string' ? item.name.trim() : ''
    if (!name || item.deviceLibraryItemId || item.device_library_item_id) return item
    let id = custom.get(name) || stock.get(name)
    if (!id) {
      id = generateId()
      custom.set(name, id)
      newCustomDevices.push({
        id,
        name,
        category: categoryName ?? '',
        isCustom: true,
        source: 'rigsheet-auto',
        dateAdded: nowIso(),
      })
    }
    return { ...item, deviceLibraryItemId: id }
  }
  return { items: Array.isArray(items) ? items.map(link) : [], newCustomDevices }
}

const idFields = ['deviceLibraryItemId', 'device_library_item_id'] as const

/** Points rows, and the rows below them, from one library device to another. What stays the same is not copied. */
export function remapDeviceLibraryItemId<T>(
  items: T,
  fromId: string,
  toId: string,
): { items: T; count: number } {
  if (!Array.isArray(items)) return { items, count: 0 }
  let count = 0
  const remapped = items.map((item: unknown) => {
    if (!isRecord(item)) return item
    const changes: Record<string, unknown> = {}
    for (const field of idFields) {
      if (item[field] === fromId) changes[field] = toId
    }
    if (Object.keys(changes).length > 0) count += 1
    const below = remapDeviceLibraryItemId(item.subItems, fromId, toId)
    if (below.count > 0) changes.subItems = below.items
    count += below.count
    return Object.keys(changes).length > 0 ? { ...item, ...changes } : item
  })
  return { items: count > 0 ? (remapped as T) : items, count }
}
