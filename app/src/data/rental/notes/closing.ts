import type { DeliveryReturnNote, RentalTransaction } from '@/data/records/rentalTransactions'
import { rowKeysByLine } from '../noteRows'
import { linesOf } from '../pricing'
import { closingFields, signingFields } from './keepNotesAsSigned'
import { factsOf } from './noteFacts'
import type { NoteSheet } from './noteSheet'

/** What closing writes: all that its paper says, as it is now, and which units it covers. */
export function closingStamp({ rental, note, rows }: NoteSheet): Partial<DeliveryReturnNote> {
  const entries = rows.map(({ item, units, key }) => ({
    id: item.id,
    line: { ...item, unitIds: units.map(({ id }) => id) },
    row: {
      key,
      serials: Object.fromEntries(units.flatMap(({ id, serial }) => (serial ? [[id, serial]] : []))),
    },
    quantity: units.length,
  }))
  return {
    coveredFacts: { ...factsOf(rental), checkedItems: note.checkedItems ?? {}, remarks: note.notes ?? '' },
    coveredItems: entries.map(({ line }) => line),
    coveredRows: Object.fromEntries(entries.map(({ id, row }) => [id, row])),
    coveredQuantities: Object.fromEntries(entries.map(({ id, quantity }) => [id, quantity])),
  }
}

/** Open again: nobody has signed what it says from now on. */
export function reopened(note: DeliveryReturnNote): DeliveryReturnNote {
  const open = { ...note }
  for (const field of [...closingFields, ...signingFields]) delete open[field]
  return open
}

/** An edit of the lines may change the keys of rows: what is noted of them goes along, in all open notes. */
export function withMovedChecks(before: RentalTransaction, after: RentalTransaction): RentalTransaction {
  const now = rowKeysByLine(linesOf(after))
  const moved = [...rowKeysByLine(linesOf(before))].filter(([id, key]) => now.get(id) !== key)
  if (!moved.length) return after
  const move = <Note extends DeliveryReturnNote>(note: Note): Note => {
    const { checkedItems } = note
    if (!checkedItems || note.coveredRows) return note
    const checks = { ...checkedItems }
    for (const [, key] of moved) delete checks[key]
    for (const [id, key] of moved) {
      const to = now.get(id)
      const check = checkedItems[key]
      if (to && check) checks[to] = check
    }
    return { ...note, checkedItems: checks }
  }
  const { deliveryNote, returnNote, deliveryNotes, returnNotes } = after
  return {
    ...after,
    ...(deliveryNote && { deliveryNote: move(deliveryNote) }),
    ...(returnNote && { returnNote: move(returnNote) }),
    ...(deliveryNotes && { deliveryNotes: deliveryNotes.map(move) }),
    ...(returnNotes && { returnNotes: returnNotes.map(move) }),
  }
}
