import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'
import { isBack } from '../lifecycle'
import { countLineUnits } from '../noteRows'
import { linesOf } from '../pricing'
import { closedNotesOf, type NoteKind } from './noteRef'

type Line = RentalTransactionItem

/** The most units that each line has had, as far as anything tells. */
function mostUnitsOf(rental: RentalTransaction): ReadonlyMap<string, number> {
  const most = new Map<string, number>()
  const covered = closedNotesOf(rental, 'delivery').flatMap(({ coveredItems = [] }) => coveredItems)
  for (const line of [...linesOf(rental), ...(rental.itemsSnapshotAtConfirmed ?? []), ...covered])
    most.set(line.id, Math.max(most.get(line.id) ?? 0, countLineUnits(line)))
  return most
}

/**
 * Units by their line, as closed notes have them, whatever became of that line since. Two phones without a network may each
 * have handed over the same ones: these count once, and a line never counts more than it has had.
 */
function unitsIn(rental: RentalTransaction, kind: NoteKind): ReadonlyMap<string, number> {
  const known = new Map<string, Set<string>>()
  const units = new Map<string, number>()
  for (const { coveredQuantities = {}, coveredItems = [] } of closedNotesOf(rental, kind)) {
    for (const [id, quantity] of Object.entries(coveredQuantities)) {
      const before = known.get(id) ?? new Set()
      const ids = coveredItems.find((line) => line.id === id)?.unitIds ?? []
      const again = ids.filter((unitId) => before.has(unitId)).length
      units.set(id, (units.get(id) ?? 0) + (Number(quantity) || 0) - again)
      known.set(id, new Set([...before, ...ids]))
    }
  }
  const most = mostUnitsOf(rental)
  return new Map([...units].map(([id, count]) => [id, Math.min(count, most.get(id) ?? count)]))
}

/**
 * How many units somebody has signed for, of each line of which not all are back. Those that are back count, too: for a
 * line with fewer they would stand for the ones that are still out.
 */
export function signedOut(rental: RentalTransaction): ReadonlyMap<string, number> {
  if (isBack(rental.status) || rental.returnNote?.finalizedAt) return new Map()
  const returned = unitsIn(rental, 'return')
  return new Map([...unitsIn(rental, 'delivery')].filter(([id, units]) => units > (returned.get(id) ?? 0)))
}

/**
 * The rental with a line for all that is out: what left its list would never be asked for again. The very same record
 * where nothing lacks. `known` are the lines as they were before.
 */
export function withGearThatIsOut(rental: RentalTransaction, known: readonly Line[] = []): RentalTransaction {
  const out = signedOut(rental)
  if (!out.size) return rental
  const lines = linesOf(rental)
  const short = lines.filter((line) => countLineUnits(line) < (out.get(line.id) ?? 0))
  const present = new Set(lines.map(({ id }) => id))
  const covered = closedNotesOf(rental, 'delivery').flatMap(({ coveredItems = [] }) => coveredItems)
  const gone = [...out.keys()].flatMap((id) => {
    const line = present.has(id) ? undefined : [...known, ...covered].find((one) => one.id === id)
    return line ? [line] : []
  })
  if (!short.length && !gone.length) return rental
  const whole = (line: Line): Line => {
    const quantity = Math.max(countLineUnits(line), out.get(line.id) ?? 0)
    const kept = countLineUnits(line) === quantity ? line : { ...line, quantity }
    return known.find((one) => isEqual(one, kept)) ?? kept
  }
  return {
    ...rental,
    items: [
      ...lines.map((line) => (short.includes(line) ? whole(line) : line)),
      ...gone.map((line) => whole({ ...line, quantity: out.get(line.id) ?? 1 })),
    ],
  }
}
