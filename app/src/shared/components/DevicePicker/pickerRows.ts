import { byDeviceName, type GearDepartment, groupDevices } from '@/data/devices'
import { type OwnedDevices, ownedGearTitle, ownedUnits } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'
import type { PickerRow } from '../PickerDialog'

export type PickerFilter = 'owned' | 'favorites' | GearDepartment

type DeviceRow = PickerRow<LibraryItem>

/** Own gear that the library does not know can be picked like a device. */
export const deviceOfOwnedGear = (record: OwnedGearItem): LibraryItem => ({
  id: `owned-${record.id}`,
  name: ownedGearTitle(record),
  category: record.category_override ?? '',
  details: record.details,
  ownedGear: record,
})

export const unitsOwned = ({ byDevice }: OwnedDevices, device: LibraryItem): number =>
  device.ownedGear ? ownedUnits(device.ownedGear as OwnedGearItem) : (byDevice.get(device.id)?.units ?? 0)

interface Marks {
  isOwned: (device: LibraryItem) => boolean
  isFavorite: (device: LibraryItem) => boolean
}

/** The whole library under headers: own gear first, then favourites, then category by category. */
export function browseRows(devices: readonly LibraryItem[], { isOwned, isFavorite }: Marks): DeviceRow[] {
  const owned: LibraryItem[] = []
  const favorites: LibraryItem[] = []
  const others: LibraryItem[] = []
  for (const device of byDeviceName(devices))
    (isOwned(device) ? owned : isFavorite(device) ? favorites : others).push(device)
  return [
    ...section('owned', owned),
    ...section('favorites', favorites),
    ...groupDevices(others).flatMap(({ category, devices: group }) => section(category.slug, group)),
  ]
}

function section(slug: string, devices: readonly LibraryItem[]): DeviceRow[] {
  if (devices.length === 0) return []
  return [{ type: 'header', id: `header-${slug}`, slug, count: devices.length }, ...plainRows(devices)]
}

/** Makes rows without headers, for search results, which begin with the best. */
export const plainRows = (devices: readonly LibraryItem[]): DeviceRow[] =>
  devices.map((device) => ({ type: 'entry', id: device.id, entry: device }))
