import { isRecord, isSafeKey, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceCatalog, DeviceLibraryState, LibraryItem, OpenRecord } from '@/types'
import { splitAttributeValues } from './attributeValues'
import { catalogRows } from './catalogLookup'
import { ACCESSORIES_CHILD_CATEGORIES, isDeviceCategory, isReservedName } from './deviceCategories'
import { specificationOf } from './stockFields'
import { applyStockOverride } from './stockOverrides'

/** Puts devices into a copy of the catalogue that shares every table that stays as it is. */
function createEditor(catalog: DeviceCatalog) {
  const copies = new Set<OpenRecord>()
  const copyOf = (value: unknown): OpenRecord => {
    if (isRecord(value) && copies.has(value)) return value
    const copy = isRecord(value) ? { ...value } : {}
    copies.add(copy)
    return copy
  }
  const result = copyOf(catalog)
  return {
    result: () => (copies.size > 1 ? result : catalog),
    put(path: readonly string[], name: string, device: CatalogDevice) {
      let table = result
      for (const segment of path) {
        const next = copyOf(ownValue(table, segment))
        table[segment] = next
        table = next
      }
      table[name] = device
    },
  }
}

/** The catalogue with the user's changes to stock devices. */
export function withStockOverrides(
  catalog: DeviceCatalog,
  overrides: DeviceLibraryState['stockOverrides'],
): DeviceCatalog {
  const editor = createEditor(catalog)
  const rows = catalogRows(catalog)
  for (const override of Array.isArray(overrides) ? overrides : []) {
    const place = rows.get(override?.stockDeviceId)
    if (place) editor.put(place.path, place.key, applyStockOverride(place.row, override))
  }
  return editor.result()
}

/** The table in which a custom device stands; undefined when the catalogue has none for it. */
function tablePathOf({ _category, category: ownCategory, subcategory = '' }: LibraryItem) {
  // Early versions kept the catalogue's category beside the one that the user gave.
  const category = typeof _category === 'string' && _category ? _category : (ownCategory ?? '')
  const group = ACCESSORIES_CHILD_CATEGORIES.includes(category) ? category : subcategory
  if (category === 'accessories' || group === category) {
    const cables = /^(?:cables_)?(.+)$/.exec(subcategory)?.[1]
    if (group === 'cables' || group.startsWith('cables_'))
      return cables && cables !== 'cables' ? ['accessories', 'cables', cables] : undefined
    return group ? ['accessories', group] : undefined
  }
  if (category === 'fiz') return subcategory ? ['fiz', subcategory] : undefined
  return isDeviceCategory(category) ? [category] : undefined
}

const isGiven = (value: unknown) =>
  value !== undefined && value !== null && value !== '' && !(Array.isArray(value) && value.length === 0)

/** A custom copy shows its stock device wherever the user entered nothing of his own. */
function overStockDevice(item: LibraryItem, stock: CatalogDevice): CatalogDevice {
  const own = Object.fromEntries(Object.entries(item).filter(([, value]) => isGiven(value)))
  return {
    ...stock,
    ...own,
    attributes: { ...specificationOf(stock), ...splitAttributeValues(item.attributes).values },
  }
}

/** The catalogue with the user's own devices, which win over stock devices of the same name. */
export function withCustomDevices(catalog: DeviceCatalog, items: readonly LibraryItem[]): DeviceCatalog {
  const editor = createEditor(catalog)
  const rows = catalogRows(catalog)
  for (const item of items) {
    const name = typeof item?.name === 'string' ? item.name.trim() : ''
    const stock = item?.stockDeviceId ? rows.get(item.stockDeviceId) : undefined
    const path = (item && tablePathOf(item)) ?? stock?.path
    if (!name || !path || isReservedName(name) || !path.every(isSafeKey)) continue
    editor.put(path, name, stock ? overStockDevice(item, stock.row) : item)
  }
  return editor.result()
}
