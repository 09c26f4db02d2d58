/*
 * Compares what rentals promise of own gear with what is still usable. findShortGear picks the
 * rentals not yet handed over, turns their lines into promises and lets shortGearOf group these by
 * gear and ask shortageOf once for each. Rentals without a shortage get no entry in the map.
 */
import { groupBy } from '@common/groupBy'
import { type GearShortage, shortageOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBeforeHandover } from './lifecycle'
import { gearIdOf } from './noteRows'
import { linesOf } from './pricing'

export interface ShortGear extends GearShortage {
  gearId: string
  name: string
}

interface PromisedGear {
  gearId: string
  name: string
  units: number
}

/** What was promised of own gear, and was lost, broken or sold since. */
export const shortGearOf = (
  promised: readonly PromisedGear[],
  itemOf: (id: string) => OwnedGearItem | undefined,
): ShortGear[] =>
  [...groupBy(promised, ({ gearId }) => gearId)].flatMap(([gearId, lines]) => {
    // Added up before asking, as lines can fit one by one and still not together: two lines of 1
    // need 2 where 1 is left.
    const units = lines.reduce((sum, line) => sum + line.units, 0)
    const shortage = shortageOf(itemOf(gearId), units, itemOf)
    return shortage ? { ...shortage, gearId, name: lines[0]?.name ?? '' } : []
  })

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
    // Days compare as text, so a rental that ends today still counts. Without an end date it is
    // skipped, as '' sorts before any day.
    if (!isBeforeHandover(rental.status) || (rental.end_date ?? '') < today) continue
    const promised = linesOf(rental).map((line) => ({
      gearId: gearIdOf(line),
      name: line.name ?? '',
      units: line.quantity ?? 1,
    }))
    const short = shortGearOf(promised, itemOf)
    if (short.length) found.set(rental.id, short)
  }
  return found
}
