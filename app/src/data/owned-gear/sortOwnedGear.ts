/*
 * Sorts gear by title, which may depend on the device an item is linked to. The ids in use are
 * collected first, then their devices from both libraries, then the titles that decide the order.
 */
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'
import { libraryIdOf, ownedGearTitle } from './ownedGear'

type Library = readonly LibraryItem[] | { items?: readonly LibraryItem[] } | null

interface Libraries {
  /** The user's own devices, which come before those of the catalogue. */
  deviceLibrary?: Library
  stockDeviceLibrary?: Library
}

const devicesOf = (library: Library | undefined): readonly LibraryItem[] =>
  (library && ('items' in library ? library.items : (library as readonly LibraryItem[]))) || []

/** "Lens 2" comes before "lens 10". */
export const { compare: compareGearNames } = new Intl.Collator(undefined, {
  sensitivity: 'base',
  numeric: true,
})

/** Sorts items by their names. */
export function sortOwnedGearByName(
  items: readonly OwnedGearItem[] | null | undefined,
  { deviceLibrary, stockDeviceLibrary }: Libraries = {},
): readonly OwnedGearItem[] {
  if (!items || items.length < 2) return items ?? []
  const wanted = new Set(items.map(libraryIdOf))
  const devices = new Map<string, LibraryItem>()
  for (const device of [...devicesOf(deviceLibrary), ...devicesOf(stockDeviceLibrary)]) {
    // The first device with an id stays: as the user's library is walked first, its device wins
    // over the catalogue's.
    if (wanted.has(device.id) && !devices.has(device.id)) devices.set(device.id, device)
  }
  // Each title is worked out once, not at every comparison, and map makes a new array, so the
  // caller's list keeps its order.
  return items
    .map((item) => ({ item, name: ownedGearTitle(item, devices.get(libraryIdOf(item) ?? '')) }))
    .sort((a, b) => compareGearNames(a.name, b.name))
    .map(({ item }) => item)
}
