import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CatalogDevice, DeviceCatalog, DeviceTable } from '@/types'
import { isReservedName } from './deviceCategories'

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
