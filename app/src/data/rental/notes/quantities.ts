import type { DeliveryReturnNote, RentalTransaction } from '@/data/records/rentalTransactions'
import { isBack } from '../lifecycle'
import { countLineUnits } from '../noteRows'
import { linesOf } from '../pricing'
import { closedNotesOf } from './noteRef'
import { selectionSubset } from './partialNotes'

/** Units by the id of their line. */
export type LineQuantities = ReadonlyMap<string, number>

const unitsOfLines = (rental: RentalTransaction): Map<string, number> =>
  new Map(linesOf(rental).map((line) => [line.id, countLineUnits(line)]))

const coveredBy = (rental: RentalTransaction, note: DeliveryReturnNote): [string, number][] =>
  note.coveredQuantities
    ? Object.entries(note.coveredQuantities)
    : selectionSubset(rental, note).map((line) => [line.id, countLineUnits(line)])

/** Adds up notes; no line counts more units than it has. */
function sumOf(rental: RentalTransaction, notes: readonly DeliveryReturnNote[]): LineQuantities {
  const units = unitsOfLines(rental)
  const sums = new Map([...units.keys()].map((id) => [id, 0]))
  for (const [id, quantity] of notes.flatMap((note) => coveredBy(rental, note))) {
    const before = sums.get(id)
    if (before !== undefined) sums.set(id, Math.min(units.get(id) ?? 0, before + (Number(quantity) || 0)))
  }
  return sums
}

export function getReturnedQuantities(rental: RentalTransaction): LineQuantities {
  if (isBack(rental.status) || rental.returnNote?.finalizedAt) return unitsOfLines(rental)
  return sumOf(rental, closedNotesOf(rental, 'return'))
}

export function getDeliveredQuantities(rental: RentalTransaction): LineQuantities {
  const { deliveryNote } = rental
  // Older notes don't say what they covered.
  if (deliveryNote?.finalizedAt && !deliveryNote.coveredQuantities) return unitsOfLines(rental)
  return sumOf(rental, closedNotesOf(rental, 'delivery'))
}

export function getOutstandingQuantities(rental: RentalTransaction): LineQuantities {
  const returned = getReturnedQuantities(rental)
  return new Map(
    [...unitsOfLines(rental)].map(([id, units]) => [id, Math.max(0, units - (returned.get(id) ?? 0))]),
  )
}

export const isFullyReturned = (rental: RentalTransaction): boolean =>
  [...getOutstandingQuantities(rental).values()].every((units) => units === 0)
