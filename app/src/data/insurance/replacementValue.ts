import { catalogRows, getLoadedDeviceCatalog, readStockField } from '@/data/devices'
import { libraryIdOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import type { LibraryItem } from '@/types'

/** The devices of the library by their ids; own ones count before those of the catalogue. */
export type Devices = Pick<ReadonlyMap<string, Pick<LibraryItem, 'stockValue'>>, 'get'>

const noDevices: Devices = new Map()
const isValue = (value: unknown): value is number => isNumber(value) && value > 0

/** What the catalogue says that a device costs; null before it is loaded. */
export function lookupCatalogStockValue(deviceId: string | null | undefined): number | null {
  const catalog = deviceId && getLoadedDeviceCatalog()
  const row = catalog ? catalogRows(catalog).get(deviceId)?.row : undefined
  const value = row && readStockField(row, 'stockValue')
  return isNumber(value) ? value : null
}

/**
 * Whether a value is the catalogue's: a planning figure, which can be wrong by a third. Own gear begins with a copy of it, and
 * stays estimated until somebody writes another one.
 */
export const isEstimatedValue = (deviceId: string | null | undefined, value: number | null | undefined) =>
  isValue(value) && value === lookupCatalogStockValue(deviceId)

/**
 * What one unit costs to buy again, from the best source that knows it; null where none does. What somebody typed or paid
 * counts before any estimate.
 */
export function resolveStockValue(
  deviceId: string | null | undefined,
  replacementValue: number | null | undefined,
  purchasePrice: number | null | undefined,
  devices: Devices = noDevices,
): number | null {
  const typed = isEstimatedValue(deviceId, replacementValue) ? null : replacementValue
  const known = [typed, purchasePrice, deviceId && devices.get(deviceId)?.stockValue].find(isValue)
  const listed = known ?? lookupCatalogStockValue(deviceId)
  return isValue(listed) ? listed : null
}

export const getReplacementValue = (item: OwnedGearItem, devices?: Devices): number | null =>
  resolveStockValue(libraryIdOf(item), item.replacement_value, item.purchase_price, devices)

/** Whether nobody has named what an item costs: its value is the catalogue's. */
export const hasEstimatedValue = (item: OwnedGearItem, devices?: Devices): boolean =>
  !isValue(item.purchase_price) && isEstimatedValue(libraryIdOf(item), getReplacementValue(item, devices))
