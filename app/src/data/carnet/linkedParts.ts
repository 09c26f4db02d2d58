import { countUnits, isOwnedGearThere, libraryIdOf, ownedGearTitle, partsOfUnits } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { GearItem } from '@/types'
import { fillFromOwnedGear } from './autoFill'
import type { CarnetRow } from './carnetRows'

const start = 'part '

/** The own item of a row that stands on no gear list; undefined for all others. */
export const partOnlyHere = ({ id, providerAssignments = [] }: CarnetRow): string | undefined =>
  id.startsWith(start) ? providerAssignments[0]?.ownedGearItemId : undefined

type Units = ReadonlyMap<string, number>

/**
 * Own gear that comes along as a part of other gear, and is `listed` nowhere: customs count it, too. What they ask of it is
 * known to its own record.
 */
export function linkedParts(
  travelling: Units,
  { listed, ownedGear, place }: { listed: Units; ownedGear: readonly OwnedGearItem[]; place: string },
): GearItem[] {
  const wanted = partsOfUnits(travelling, ownedGear)
  const nameOfPart = (id: string) =>
    ownedGear.flatMap(({ components = [] }) => components).find((part) => part.owned_gear_id === id)?.name
  return ownedGear.flatMap((item): GearItem[] => {
    const quantity = Math.min(wanted.get(item.id) ?? 0, countUnits(item) - (listed.get(item.id) ?? 0))
    if (quantity <= 0 || !isOwnedGearThere(item)) return []
    const row: GearItem = {
      id: `${start}${item.id} ${place}`,
      name: ownedGearTitle(item) || nameOfPart(item.id) || '',
      quantity,
      status: 'needed',
      deviceLibraryItemId: libraryIdOf(item),
      providerAssignments: [{ id: item.id, type: 'owned_user', ownedGearItemId: item.id, quantity }],
    }
    return [{ ...row, ...fillFromOwnedGear(row, item).patch }]
  })
}
