import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import { nameKey } from '@/shared/utils/shape'
import type { LibraryItem } from '@/types'

export const libraryIdOf = (item: {
  deviceLibraryItemId?: string | null
  device_library_item_id?: string | null
}): string | undefined => item.deviceLibraryItemId || item.device_library_item_id || undefined

/** The units of an item for gear lists, where a row may stand for none; everybody else asks `countUnits`. */
export const ownedUnits = ({ quantity_total, quantity }: OwnedGearItem): number =>
  Math.max(0, Math.trunc(Number(quantity_total ?? quantity ?? 1)) || 0)

/** How many physical units a row of the register stands for: at least one. */
export const countUnits = (item: OwnedGearItem): number => Math.max(1, ownedUnits(item))

/**
 * What the owner calls an item, else what its device is called. Who doesn't know the device asks `useGearTitle`, or,
 * beside the screens, `loadGearTitle`.
 */
export const ownedGearTitle = (item: OwnedGearItem, device?: Pick<LibraryItem, 'name'>): string =>
  item.label || device?.name || item.model || item.name || ''

/** Gives any item its title. */
export type GearTitle = (item: OwnedGearItem) => string

export const isOwnedGearDeleted = (record: OwnedGearItem): boolean =>
  Boolean(record.deleted_at || record.deletedAt)

/** Neither lost nor deleted. */
export const isOwnedGearThere = (record: OwnedGearItem): boolean =>
  record.status !== 'lost' && !isOwnedGearDeleted(record)

/** The best first. */
export const gearConditions: readonly GearCondition[] = ['mint', 'good', 'fair', 'damaged', 'out-of-service']

/** Whether an item can be had; a missing status says "available". */
export const gearStatuses = ['available', 'maintenance', 'lost'] as const
export type GearStatus = (typeof gearStatuses)[number]

export const conditionOf = ({ condition }: Pick<OwnedGearItem, 'condition'>): GearCondition =>
  gearConditions.find((known) => known === condition) ?? 'good'

export const statusOf = ({ status }: Pick<OwnedGearItem, 'status'>): GearStatus =>
  gearStatuses.find((known) => known === status) ?? 'available'

/** Nobody can be given it: it is broken, in the workshop or lost. */
export const isOutOfService = (item: OwnedGearItem): boolean =>
  conditionOf(item) === 'out-of-service' || statusOf(item) !== 'available'

/** Whether an item can go out, but a person decides that. */
export const isWorn = (item: OwnedGearItem): boolean => ['fair', 'damaged'].includes(conditionOf(item))

/** What goes out without a question comes first, what can't be given to anybody last. */
export const byReadiness = (a: OwnedGearItem, b: OwnedGearItem): number =>
  Number(isOutOfService(a)) - Number(isOutOfService(b)) || Number(isWorn(a)) - Number(isWorn(b))

export interface OwnedDevices {
  /** The owned units by the id of the library's device. */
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
    const id = linked && ids.has(linked) ? linked : idByName.get(nameKey(ownedGearTitle(record)))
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
