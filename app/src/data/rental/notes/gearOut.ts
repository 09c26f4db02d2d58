import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'
import { isBack } from '../lifecycle'
import { countLineUnits } from '../noteRows'
import { linesOf } from '../pricing'
import { closedNotesOf, type NoteKind } from './noteRef'
import { countCovered } from './quantities'

type Line = RentalTransactionItem

/** The most units that each line has had, as far as anything tells. */
function mostUnitsOf(rental: RentalTransaction): ReadonlyMap<string, number> {
  const most = new Map<string, number>()
  const covered = closedNotesOf(rental, 'delivery').flatMap(({ coveredItems = [] }) => coveredItems)
  for (const line of [...linesOf(rental), ...(rental.itemsSnapshotAtConfirmed ?? []), ...covered])
    most.set(line.id, Math.max(most.get(line.id) ?? 0, countLineUnits(line)))
  return most
}

/** Units by their line, as closed notes have them. A line never counts more than it has had. */
function unitsIn(rental: RentalTransaction, kind: NoteKind): ReadonlyMap<string, number> {
  const most = mostUnitsOf(rental)
  const notes = closedNotesOf(rental, kind).filter(({ coveredQuantities }) => coveredQuantities)
  return new Map(
    [...countCovered(rental, notes)].map(([id, units]) => [id, Math.min(units, most.get(id) ?? units)]),
  )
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
