import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceCatalog, DeviceTable, OpenRecord } from '@/types'
import { DEVICE_CATEGORIES, GROUPED_CATEGORIES, isReservedName } from './deviceCategories'

const emptyTable: DeviceTable = Object.freeze({})
const cleanTables = new WeakMap<object, DeviceTable>()

/**
 * The devices of one table by name, without the keys that describe the table itself. `path` is a category or
 * a group in it: "cameras", "fiz.motors", "accessories.chargers", "accessories.cables.power".
 */
export function deviceTable(catalog: DeviceCatalog | null | undefined, path: string): DeviceTable {
  let table: unknown = catalog
  for (const segment of path.split('.')) table = ownValue(table, segment)
  if (!isRecord(table)) return emptyTable
  let clean = cleanTables.get(table)
  if (!clean) {
    clean = Object.fromEntries(
      Object.entries(table).filter(([name, entry]) => isRecord(entry) && !isReservedName(name)),
    ) as DeviceTable
    cleanTables.set(table, clean)
  }
  return clean
}

/** A device of one table by its name; never a property that every object inherits. */
export const findDevice = (
  catalog: DeviceCatalog | null | undefined,
  path: string,
  name: string | undefined,
): CatalogDevice | undefined => ownValue(deviceTable(catalog, path), name ?? '') as CatalogDevice | undefined

/** The id of a device that brings none: the same on every load, and never that of another device. */
export const generateStockId = (category: string, subcategory: string | undefined, key: string): string =>
  `stock:${[category, subcategory ?? '', key].map(encodeURIComponent).join('/')}`

const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

export const stockIdOf = (
  row: unknown,
  category: string,
  subcategory: string | undefined,
  key: string,
): string =>
  textOf(ownValue(row, 'id')) ??
  textOf(ownValue(row, 'factoryId')) ??
  generateStockId(category, subcategory, key)

/** A device of the catalogue with its place. */
export interface CatalogRow {
  id: string
  /** The device's key in the table. */
  key: string
  category: string
  subcategory?: string
  /** The keys that lead to its table. */
  path: readonly string[]
  row: CatalogDevice
}

const deviceMarks = [
  'brand',
  'powerDrawWatts',
  'connectors',
  'name',
  'weight_g',
  'capacity',
  'verified_source',
]
/** Maps that belong to a table or to a device, and are no devices themselves. */
const isMetadata = (key: string) => key === 'factoryId' || key === 'attributes'
const looksLikeDevice = (value: OpenRecord) => deviceMarks.some((mark) => ownValue(value, mark))

/** Every device of a table and of the groups in it. Lists and metadata are neither devices nor groups. */
export function processDeviceGroup(
  table: unknown,
  category: string,
  subcategory?: string,
  path: readonly string[] = [category],
  rows: CatalogRow[] = [],
): CatalogRow[] {
  if (!isRecord(table)) return rows
  for (const [key, value] of Object.entries(table)) {
    if (isMetadata(key) || !isRecord(value)) continue
    const children = Object.entries(value).filter(([name, child]) => !isMetadata(name) && isRecord(child))
    const isGroup = children.some(([, child]) => looksLikeDevice(child as OpenRecord))
    if (isGroup || (!looksLikeDevice(value) && children.length > 0))
      processDeviceGroup(value, category, subcategory ? `${subcategory}_${key}` : key, [...path, key], rows)
    else if (!isReservedName(textOf(value.name) ?? key)) {
      rows.push({
        id: stockIdOf(value, category, subcategory, key),
        key,
        category,
        subcategory,
        path,
        row: value,
      })
    }
  }
  return rows
}

const indexes = new WeakMap<DeviceCatalog, Map<string, CatalogRow>>()

/** Every device of the catalogue by its id. Built once per catalogue. */
export function catalogRows(catalog: DeviceCatalog): ReadonlyMap<string, CatalogRow> {
  let index = indexes.get(catalog)
  if (!index) {
    index = new Map()
    for (const category of DEVICE_CATEGORIES) {
      for (const row of processDeviceGroup(ownValue(catalog, category), category)) {
        if (!index.has(row.id)) index.set(row.id, row)
      }
    }
    indexes.set(catalog, index)
  }
  return index
}

/** The id of the device at a place of the catalogue, or null. */
export function catalogDeviceIdAt(
  catalog: DeviceCatalog | null | undefined,
  path: readonly string[],
  name: string,
): string | null {
  const [category, ...groups] = path
  if (!category || !name.trim()) return null
  const row = findDevice(catalog, path.join('.'), name)
  return row ? stockIdOf(row, category, groups.length ? groups.join('_') : undefined, name) : null
}

/** The id of the first device of that name; tables of one kind come before the groups, cables last. */
export function findCatalogDeviceId(catalog: DeviceCatalog | null | undefined, name: string): string | null {
  if (!isRecord(catalog) || typeof name !== 'string' || !name.trim()) return null
  const groupsOf = (...path: string[]) => {
    const table = path.reduce<unknown>(ownValue, catalog)
    return isRecord(table)
      ? Object.keys(table)
          .filter((group) => group !== 'factoryId')
          .map((group) => [...path, group])
      : []
  }
  const places = [
    ...DEVICE_CATEGORIES.filter((category) => !GROUPED_CATEGORIES.includes(category)).map((key) => [key]),
    ...groupsOf('fiz'),
    ...groupsOf('accessories').filter(([, group]) => group !== 'cables'),
    ...groupsOf('accessories', 'cables'),
  ]
  for (const path of places) {
    const id = catalogDeviceIdAt(catalog, path, name)
    if (id) return id
  }
  return null
}
