import { updateSingle, useSingle } from '@/core/records'
import {
  ensureLibraryDevicesForItems,
  getLoadedDeviceCatalog,
  isDeviceCategory,
  isReservedName,
  toLibraryItems,
} from '@/data/devices'
import { libraryIdOf } from '@/data/owned-gear'
import { changeRows } from '@/data/projects'
import { type RememberedItem, rememberedItems } from '@/data/records/rememberedItems'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { nameKey } from '@/shared/utils/shape'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { Category, GearItem } from '@/types'
import { putCustomDevices } from '../devices'
import { getAppState } from '../state'
import type { GearHolder } from './gearHolders'
import { gearItemOf } from './projectStore'

const longestMemory = 1000

/** A row that stands for no device gets the one of its name; what the library lacks becomes an own device. */
function linkToLibrary(holder: GearHolder, itemId: string, categoryName: string): void {
  const catalog = getLoadedDeviceCatalog()
  const item = gearItemOf(holder.find(), itemId)
  const key = nameKey(item?.name)
  // Without the catalogue nobody can say which devices the library lacks.
  if (!item || !catalog || !key || libraryIdOf(item) || isReservedName(item.name.trim())) return
  const customDevices = getAppState().deviceLibrary.items
  const stockDevices = toLibraryItems(catalog)
  const known = [...customDevices, ...stockDevices].find((device) => nameKey(device.name) === key)
  const table = categoryName.toLowerCase()
  const { items, newCustomDevices } = ensureLibraryDevicesForItems({
    items: [{ ...item, name: known?.name ?? item.name }],
    categoryName: isDeviceCategory(table) ? table : '',
    customDevices,
    stockDevices,
  })
  putCustomDevices(newCustomDevices)
  const deviceLibraryItemId = items[0]?.deviceLibraryItemId
  holder.update(
    (project) => changeRows(project, new Set([itemId]), (row) => ({ ...row, deviceLibraryItemId })),
    { skipHistory: true },
  )
}

/** Keeps an item under its name, the latest first, and the device of a holder's row in the user's library. */
export function rememberItem(item: GearItem, category: Partial<Category> = {}, holder?: GearHolder): void {
  const key = nameKey(item.name)
  if (!key) return
  // Whoever types goes on at once; a row that was undone by then leaves nothing in the library.
  if (holder && !libraryIdOf(item)) whenIdle(() => linkToLibrary(holder, item.id, category.name ?? ''))
  updateSingle(rememberedItems, (history) => {
    const items = history.items ?? []
    const known = items.find(({ name }) => nameKey(name) === key)
    const kept = {
      name: item.name.trim(),
      category: category.name ?? known?.category ?? '',
      details: item.details ?? '',
      deviceLibraryItemId: item.deviceLibraryItemId || item.device_library_item_id || '',
    }
    const isSame = known && isEqual({ ...known, ...kept }, known)
    if (isSame && known === items[0]) return history
    const others = items.filter((other) => other !== known).slice(0, longestMemory - 1)
    return { ...history, items: [{ id: key, ...known, ...kept, lastUsed: nowIso() }, ...others] }
  })
}

const nothing: readonly RememberedItem[] = []

/** What was typed into gear lists before, to be offered again. */
export const useRememberedItems = (): readonly RememberedItem[] => useSingle(rememberedItems).items ?? nothing
