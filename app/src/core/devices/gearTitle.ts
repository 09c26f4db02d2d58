import { getRecords, getSingle } from '@/core/records'
import { type GearTitle, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import { deviceLibrary } from '@/data/records/deviceLibrary'
import { ownedGear } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'
import { catalogStore, loadCatalog } from './catalogStore'

/** Every device that own gear can stand for, by its id, as far as the catalogue is loaded by now. */
export function readDevices(): ReadonlyMap<string, LibraryItem> {
  const { loaded } = catalogStore.getState()
  const { items, stockOverrides } = getSingle(deviceLibrary)
  const stock = loaded
    ? loaded.devices.toLibraryItems(loaded.devices.withStockOverrides(loaded.catalog, stockOverrides))
    : []
  // Own devices count before those of the catalogue.
  return new Map([...stock, ...(items ?? [])].map((device) => [device.id, device]))
}

/** What own gear is called, as far as the catalogue is loaded by now. Screens ask `useGearTitle`. */
export function readGearTitle(): GearTitle {
  let devices: ReturnType<typeof readDevices> | undefined
  return (item) => {
    if (item.label) return item.label
    devices ??= readDevices()
    return ownedGearTitle(item, devices.get(libraryIdOf(item) ?? ''))
  }
}

/** Answers how gear is called, for work in the background. Only gear without a name of its own needs the catalogue. */
export async function loadGearTitle(): Promise<GearTitle> {
  if (getRecords(ownedGear).some(({ label }) => !label)) await loadCatalog()
  return readGearTitle()
}
