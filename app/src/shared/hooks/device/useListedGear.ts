import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { ownGearCategory } from '@/data/devices'
import { countClaimedUnits, isOwnedGearDeleted, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import { itemWeightKg } from '@/data/projects'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { devicesById, useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'

/** An owned item with what its device and the other items say of it. None of that is stored. */
export interface ListedGear extends OwnedGearItem {
  __title: string
  __device: LibraryItem | undefined
  __deviceName: string
  __deviceBrand: string
  /** Slug of the gear category, "" where nobody knows one. */
  __category: string
  __weightKg: number
  /** How many of the item's units are parts of other items, and of which. */
  __partUnits: number
  __partOf: string
}

/** Slug of an item's category; "" where nobody knows one. */
export const gearCategoryIn = (item: OwnedGearItem, device: LibraryItem | undefined): string =>
  ownGearCategory(item.category_override, device, ownedGearTitle(item, device))

type Surroundings = { device: LibraryItem | undefined; units: number; partOf: string }

const known = new WeakMap<OwnedGearItem, Surroundings & { entry: ListedGear }>()

/** Makes what lists show of an item. It stays the same object until something of it changes: an edit draws one row. */
function listed(item: OwnedGearItem, { device, units, partOf }: Surroundings): ListedGear {
  const last = known.get(item)
  if (last && last.device === device && last.units === units && last.partOf === partOf) return last.entry
  const entry: ListedGear = {
    ...item,
    __title: ownedGearTitle(item, device),
    __device: device,
    __deviceName: device?.name ?? '',
    __deviceBrand: device?.brand || item.manufacturer || '',
    __category: gearCategoryIn(item, device),
    __weightKg: item.weight_kg || itemWeightKg(device),
    __partUnits: units,
    __partOf: partOf,
  }
  known.set(item, { device, units, partOf, entry })
  return entry
}

/** Every device that own gear can stand for, by its id. */
export const useDevicesById = () => devicesById(useLibraryDevices().devices)

/** The whole register, deleted items included. */
export function useListedGear(): readonly ListedGear[] {
  const items = useRecords(ownedGear)
  const devices = useDevicesById()
  return useMemo(() => {
    const deviceOf = (item: OwnedGearItem) => devices.get(libraryIdOf(item) ?? '')
    const claimed = countClaimedUnits(items)
    const parents = new Map<string, string[]>()
    for (const parent of items) {
      if (!isOwnedGearDeleted(parent)) {
        for (const { owned_gear_id: id } of parent.components ?? []) {
          if (id && claimed.has(id))
            parents.set(id, [...(parents.get(id) ?? []), ownedGearTitle(parent, deviceOf(parent))])
        }
      }
    }
    return items.map((item) =>
      listed(item, {
        device: deviceOf(item),
        units: claimed.get(item.id) ?? 0,
        partOf: parents.get(item.id)?.join(', ') ?? '',
      }),
    )
  }, [items, devices])
}
