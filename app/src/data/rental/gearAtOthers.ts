import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { gearIdOf } from './noteRows'
import { closedNotesOf, isDeliveryTold } from './notes/noteRef'
import { coveredUnitsOf } from './notes/noteSheet'
import {
  getDeliveredQuantities,
  getOutstandingQuantities,
  getReturnedQuantities,
  type LineQuantities,
} from './notes/quantities'
import { linesOf } from './pricing'
import { isOut } from './whatIsOut'

/** What is at the renter. Without a delivery note somebody has set the status by hand, and means all of it. */
export function quantitiesAtRenter(rental: RentalTransaction): LineQuantities {
  if (!isDeliveryTold(rental)) return getOutstandingQuantities(rental)
  const returned = getReturnedQuantities(rental)
  return new Map(
    [...getDeliveredQuantities(rental)].map(([id, units]) => [
      id,
      Math.max(0, units - (returned.get(id) ?? 0)),
    ]),
  )
}

function unitsByGear(rental: RentalTransaction, quantities: LineQuantities): ReadonlyMap<string, number> {
  const units = new Map<string, number>()
  for (const line of linesOf(rental)) {
    const id = gearIdOf(line)
    if (id) units.set(id, (units.get(id) ?? 0) + Math.max(0, quantities.get(line.id) ?? 0))
  }
  return units
}

export interface GearAtOther {
  rental: RentalTransaction
  units: number
}

/**
 * The other sub-rentals that have own gear now which this one hands over, by the id of the item. Nobody writes down
 * which units are where: gear of which enough others are left is not among them.
 */
export function findGearAtOthers(
  rental: RentalTransaction,
  rentals: readonly RentalTransaction[],
  countOwn: (gearId: string) => number,
): ReadonlyMap<string, readonly GearAtOther[]> {
  const others = rentals
    .filter((other) => other.id !== rental.id && !other.deleted && isOut(other))
    .map((other) => ({ rental: other, gear: unitsByGear(other, quantitiesAtRenter(other)) }))
  const found = new Map<string, readonly GearAtOther[]>()
  for (const [gearId, wanted] of unitsByGear(rental, getOutstandingQuantities(rental))) {
    const having = others
      .map((other): GearAtOther => ({ rental: other.rental, units: other.gear.get(gearId) ?? 0 }))
      .filter(({ units }) => units > 0)
    const away = having.reduce((sum, { units }) => sum + units, 0)
    if (away && wanted + away > countOwn(gearId)) found.set(gearId, having)
  }
  return found
}

/** The serial numbers for which other renters have signed, by the id of the item, until these units are back. */
export function serialsAtOthers(
  rental: Pick<RentalTransaction, 'id'>,
  rentals: readonly RentalTransaction[],
): ReadonlyMap<string, ReadonlySet<string>> {
  const found = new Map<string, Set<string>>()
  for (const other of rentals) {
    if (other.id === rental.id || other.deleted || !isOut(other)) continue
    const out = coveredUnitsOf(other, closedNotesOf(other, 'delivery'))
    const back = coveredUnitsOf(other, closedNotesOf(other, 'return'))
    for (const line of linesOf(other)) {
      const gearId = gearIdOf(line)
      const there = found.get(gearId) ?? new Set()
      for (const [unitId, serial] of Object.entries(out.get(line.id)?.serials ?? {}))
        if (!back.get(line.id)?.ids.includes(unitId)) there.add(serial)
      found.set(gearId, there)
    }
  }
  return found
}
