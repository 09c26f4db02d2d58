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

const copied = ['replacement_value', 'country_of_origin', 'weight_kg'] as const

/**
 * What changes in an item that stands for another device, or for none. What its owner has written stays. What it has copied
 * goes with the device before: its estimated value would pass for a real one.
 */
export function linkGear(
  item: Partial<OwnedGearItem>,
  device: LibraryItem | undefined,
  before: LibraryItem | undefined,
): Partial<OwnedGearItem> {
  const known: Partial<OwnedGearItem> = device ? gearOfDevice(device) : { device_library_item_id: null }
  const old: Partial<OwnedGearItem> = before ? gearOfDevice(before) : {}
  const facts = copied.map((field) => {
    const written = item[field] === old[field] || item[field] === '' ? null : item[field]
    return [field, written ?? known[field] ?? null]
  })
  return { ...known, ...Object.fromEntries(facts) }
}
