import { catalogRows, getLoadedDeviceCatalog, readStockField } from '@/data/devices'
import { libraryIdOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import type { LibraryItem } from '@/types'

/** The devices of the library by their ids; own ones count before those of the catalogue. */
export type Devices = ReadonlyMap<string, Pick<LibraryItem, 'stockValue'>>

const noDevices: Devices = new Map()
const isValue = (value: unknown): value is number => isNumber(value) && value > 0

/** What the catalogue says that a device costs; null before it is loaded. */
export function lookupCatalogStockValue(deviceId: string | null | undefined): number | null {
  const catalog = deviceId && getLoadedDeviceCatalog()
  const row = catalog ? catalogRows(catalog).get(deviceId)?.row : undefined
  const value = row && readStockField(row, 'stockValue')
  return isNumber(value) ? value : null
}

/** What one unit costs to buy again, from the best source that knows it; null where none does. */
export function resolveStockValue(
  deviceId: string | null | undefined,
  replacementValue: number | null | undefined,
  purchasePrice: number | null | undefined,
  devices: Devices = noDevices,
): number | null {
  const known = [replacementValue, purchasePrice, deviceId && devices.get(deviceId)?.stockValue].find(isValue)
  const listed = known ?? lookupCatalogStockValue(deviceId)
  return isValue(listed) ? listed : null
}

export const getReplacementValue = (item: OwnedGearItem, devices?: Devices): number | null =>
  resolveStockValue(libraryIdOf(item), item.replacement_value, item.purchase_price, devices)
