import { itemWeightKg } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'

/** What the library knows of a device, as the beginning of an own item. */
export function gearOfDevice(device: LibraryItem): Partial<OwnedGearItem> {
  const { stockValue } = device
  const origin = device.country_of_origin || device.countryOfOrigin
  return {
    device_library_item_id: device.id,
    label: device.name,
    replacement_value: typeof stockValue === 'number' && stockValue > 0 ? stockValue : null,
    country_of_origin: typeof origin === 'string' ? origin : null,
    weight_kg: itemWeightKg(device) || null,
  }
}
