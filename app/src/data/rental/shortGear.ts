import { groupBy } from '@common/groupBy'
import { type GearShortage, shortageOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBeforeHandover } from './lifecycle'
import { gearIdOf } from './noteRows'
import { linesOf } from './pricing'

export interface ShortGear extends GearShortage {
  name: string
}

/** Gear that somebody is to get from a day ("2026-03-29") on, and that was lost or broken since, by the rental. */
export function findShortGear(
  rentals: readonly RentalTransaction[],
  gear: readonly OwnedGearItem[],
  today: string,
): ReadonlyMap<string, readonly ShortGear[]> {
  const items = new Map(gear.map((item) => [item.id, item]))
  const itemOf = (id: string) => items.get(id)
  const found = new Map<string, readonly ShortGear[]>()
  for (const rental of rentals) {
    if (!isBeforeHandover(rental.status) || (rental.end_date ?? '') < today) continue
    const short = [...groupBy(linesOf(rental), gearIdOf)].flatMap(([id, lines]) => {
      const units = lines.reduce((sum, { quantity = 1 }) => sum + quantity, 0)
      const shortage = shortageOf(itemOf(id), units, itemOf)
      return shortage ? { ...shortage, name: lines[0]?.name ?? '' } : []
    })
    if (short.length) found.set(rental.id, short)
  }
  return found
}
