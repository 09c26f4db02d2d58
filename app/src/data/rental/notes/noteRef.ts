import type { DeliveryReturnNote, RentalTransaction } from '@/data/records/rentalTransactions'

export type NoteKind = 'delivery' | 'return'

/** Names a note; without an id the initial delivery, or the final return. */
export interface NoteRef {
  kind: NoteKind
  noteId?: string | undefined
}

export const partialNotesOf = (rental: RentalTransaction, kind: NoteKind) =>
  (kind === 'delivery' ? rental.deliveryNotes : rental.returnNotes) ?? []

export const findNote = (
  rental: RentalTransaction,
  { kind, noteId }: NoteRef,
): DeliveryReturnNote | undefined => {
  if (noteId) return partialNotesOf(rental, kind).find(({ id }) => id === noteId)
  if (kind === 'delivery') return rental.deliveryNote
  return rental.returnNote
}

/** The notes that nobody changes any more. The singular one has no id. */
export const closedNotesOf = (rental: RentalTransaction, kind: NoteKind): DeliveryReturnNote[] =>
  [findNote(rental, { kind }), ...partialNotesOf(rental, kind)].filter(
    (note): note is DeliveryReturnNote => !!note?.finalizedAt,
  )

/**
 * Whether closed notes tell what went out. While the first delivery is open, again or still, an additional one alone doesn't:
 * all of the gear counts as out.
 */
export const isDeliveryTold = ({ deliveryNote }: RentalTransaction): boolean => !!deliveryNote?.finalizedAt

/** What was finalized last, whichever way the gear went. */
export function lastClosedNote(rental: RentalTransaction): NoteRef | undefined {
  const closed = (['delivery', 'return'] as const).flatMap((kind) =>
    closedNotesOf(rental, kind).map(({ id, finalizedAt = '' }) => ({
      ref: { kind, noteId: id },
      finalizedAt,
    })),
  )
  return closed.toSorted((a, b) => a.finalizedAt.localeCompare(b.finalizedAt)).at(-1)?.ref
}
