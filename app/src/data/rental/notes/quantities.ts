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

/**
 * How many units of each line closed notes cover, whatever became of that line since. Two phones without a network may each
 * have noted the same ones: these count once, or gear would pass for back that is still out.
 */
export function countCovered(
  rental: RentalTransaction,
  notes: readonly DeliveryReturnNote[],
): LineQuantities {
  const known = new Map<string, Set<string>>()
  const sums = new Map<string, number>()
  for (const note of notes) {
    for (const [id, quantity] of coveredBy(rental, note)) {
      const before = known.get(id) ?? new Set()
      const ids = note.coveredItems?.find((line) => line.id === id)?.unitIds ?? []
      const again = ids.filter((unitId) => before.has(unitId)).length
      sums.set(id, (sums.get(id) ?? 0) + (Number(quantity) || 0) - again)
      known.set(id, new Set([...before, ...ids]))
    }
  }
  return sums
}

/** Adds up notes; no line counts more units than it has. */
function sumOf(rental: RentalTransaction, notes: readonly DeliveryReturnNote[]): LineQuantities {
  const covered = countCovered(rental, notes)
  return new Map([...unitsOfLines(rental)].map(([id, units]) => [id, Math.min(units, covered.get(id) ?? 0)]))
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
