import type { DeliveryReturnNote, RentalTransaction } from '@/data/records/rentalTransactions'
import { rowKeysByLine, unitBodyId } from '../noteRows'
import { linesOf } from '../pricing'
import { asClosed } from './asClosed'
import { closedNotesOf } from './noteRef'
import { coveredUnitsOf } from './noteSheet'
import { getReturnedQuantities, type LineQuantities } from './quantities'

export interface ReturnIssue {
  rowKey: string
  /** The id of the line, where that is known. */
  itemId: string | undefined
  unitId: string
  partId: string
  condition: 'damaged' | 'missing'
  /** The partial return that says so; without one it is the return note itself. */
  noteId: string | undefined
}

export interface ReturnConditions {
  damaged: number
  missing: number
  ok: number
  total: number
  hasIssues: boolean
  perItem: ReturnIssue[]
}

/** What came back, and how. A unit of a closed partial return counts there alone. */
export function summarizeAllReturnConditions(rental: RentalTransaction): ReturnConditions {
  const { returnNote } = rental
  const partial = closedNotesOf(rental, 'return').filter((note) => note !== returnNote)
  const earlier = coveredUnitsOf(rental, partial)
  const keys = rowKeysByLine(linesOf(rental))
  const sums = { damaged: 0, missing: 0, ok: 0 }
  const perItem: ReturnIssue[] = []
  const add = (note: DeliveryReturnNote) => {
    const noteId = note === returnNote ? undefined : note.id
    const rows = note.coveredRows
      ? Object.entries(note.coveredRows).map(([id, { key }]) => [key, id] as const)
      : [...keys].map(([id, key]) => [key, id] as const)
    const lines = new Map(rows)
    for (const [rowKey, { unitsByUnitId = {} }] of Object.entries(asClosed(note).checkedItems ?? {})) {
      const itemId = lines.get(rowKey)
      const covered = note === returnNote ? earlier.get(itemId ?? '')?.ids : undefined
      for (const [unitId, { componentsByCmpId = {} }] of Object.entries(unitsByUnitId)) {
        if (covered?.includes(unitId)) continue
        for (const [partId, { condition }] of Object.entries(componentsByCmpId)) {
          if (!condition || !(condition in sums)) continue
          sums[condition]++
          if (condition !== 'ok') perItem.push({ rowKey, itemId, unitId, partId, condition, noteId })
        }
      }
    }
  }
  for (const note of [returnNote, ...partial]) {
    if (note) add(note)
  }
  const { damaged, missing, ok } = sums
  return { ...sums, total: damaged + missing + ok, hasIssues: damaged + missing > 0, perItem }
}

/** Units that did come back, by the id of their line: a closed return also covers what was missing. */
export function countUnitsBack(rental: RentalTransaction): LineQuantities {
  const isClosed = !!rental.returnNote?.finalizedAt
  const lost = summarizeAllReturnConditions(rental).perItem.filter(
    ({ condition, partId, noteId }) =>
      condition === 'missing' && partId === unitBodyId && (noteId !== undefined || isClosed),
  )
  return new Map(
    [...getReturnedQuantities(rental)].map(([id, units]) => [
      id,
      Math.max(0, units - lost.filter(({ itemId }) => itemId === id).length),
    ]),
  )
}
