import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LibraryItem } from '@/types'

export const libraryIdOf = (item: {
  deviceLibraryItemId?: string | null
  device_library_item_id?: string | null
}): string | undefined => item.deviceLibraryItemId || item.device_library_item_id || undefined

export const ownedUnits = ({ quantity_total, quantity }: OwnedGearItem): number =>
  Math.max(0, Math.trunc(Number(quantity_total ?? quantity ?? 1)) || 0)

export const nameOfOwnedGear = (record: OwnedGearItem): string =>
  record.label || record.personal_shareable_rental_label || record.name || record.model || ''

/** Neither lost nor deleted. */
export const isOwnedGearThere = (record: OwnedGearItem): boolean =>
  record.status !== 'lost' && !record.deleted_at && !record.deletedAt

const nameKey = (name: string) => name.trim().toLowerCase()

export interface OwnedDevices {
  /** By the id of the library's device. */
  byDevice: ReadonlyMap<string, { units: number; record: OwnedGearItem }>
  /** What stands for no device of the library. */
  others: readonly OwnedGearItem[]
}

/** Which of the devices the user owns: by the link of the record, else by the same name. */
export function findOwnedDevices(
  devices: readonly LibraryItem[],
  ownedGear: readonly OwnedGearItem[],
): OwnedDevices {
  const byDevice = new Map<string, { units: number; record: OwnedGearItem }>()
  const others: OwnedGearItem[] = []
  const present = ownedGear.filter(isOwnedGearThere)
  if (present.length === 0) return { byDevice, others }
  const ids = new Set(devices.map(({ id }) => id))
  const idByName = new Map(devices.toReversed().map(({ id, name }) => [nameKey(name ?? ''), id]))
  for (const record of present) {
    const linked = libraryIdOf(record)
    const id = linked && ids.has(linked) ? linked : idByName.get(nameKey(nameOfOwnedGear(record)))
    if (!id) {
      others.push(record)
      continue
    }
    const known = byDevice.get(id)
    byDevice.set(id, {
      units: (known?.units ?? 0) + ownedUnits(record),
      record: known?.record ?? record,
    })
  }
  return { byDevice, others }
}
