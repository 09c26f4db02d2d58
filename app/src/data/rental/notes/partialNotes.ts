import type {
  DeliveryReturnNote,
  PartialNote,
  RentalTransaction,
  RentalTransactionItem,
} from '@/data/records/rentalTransactions'
import { isRecord } from '@/shared/utils/plain'
import { countLineUnits } from '../noteRows'
import { linesOf } from '../pricing'
import { type NoteKind, partialNotesOf } from './noteRef'

/** Which of several notes this is, for its label. */
export interface PartialNoteMarker {
  kind: NoteKind
  noteId: string
  noteDate: string | null
  /** The note's number among the partial notes of its kind, from 1. */
  seq: number
  of: number
  itemCount: number
  totalItemCount: number
}

/** A sub-rental as one of its partial notes sees it: with the lines and units that it covers. */
export interface ProjectedTransaction extends RentalTransaction {
  __partialNote: PartialNoteMarker
}

export interface PartialNotePatch {
  kind: NoteKind
  noteId: string
  /** What changes of the note; null deletes it. */
  patch: Partial<PartialNote> | null
}

/** The lines that a partial note covers, with as many units. */
export function selectionSubset(
  rental: RentalTransaction,
  { itemSelection = [] }: DeliveryReturnNote,
): RentalTransactionItem[] {
  const chosen = new Map(itemSelection.map(({ itemId, quantity }) => [itemId, quantity]))
  return linesOf(rental).flatMap((line) => {
    if (!chosen.has(line.id)) return []
    const units = Math.max(1, countLineUnits(line))
    const quantity = Math.min(Math.max(1, Math.trunc(Number(chosen.get(line.id))) || 1), units)
    if (quantity === units) return [line]
    return [{ ...line, quantity, ...(line.unitIds && { unitIds: line.unitIds.slice(0, quantity) }) }]
  })
}

export function projectTransactionForNote(
  rental: RentalTransaction | null | undefined,
  kind: NoteKind,
  noteId: string,
): ProjectedTransaction | null {
  const notes = rental ? partialNotesOf(rental, kind) : []
  const index = notes.findIndex(({ id }) => id === noteId)
  const note = notes[index]
  if (!rental || !note) return null
  const { itemsSnapshotAtConfirmed: _, ...rest } = rental
  return {
    ...rest,
    items: selectionSubset(rental, note),
    [kind === 'delivery' ? 'deliveryNote' : 'returnNote']: note,
    __partialNote: {
      kind,
      noteId,
      noteDate: note.noteDate || null,
      seq: index + 1,
      of: notes.length,
      itemCount: note.itemSelection?.length ?? 0,
      totalItemCount: linesOf(rental).length,
    },
  }
}

/** Answers the very same record where there is nothing to change. */
export function applyPartialNotePatch(
  rental: RentalTransaction,
  { kind, noteId, patch }: PartialNotePatch,
): RentalTransaction {
  const notes = partialNotesOf(rental, kind)
  const withNotes = (changed: PartialNote[]): RentalTransaction => ({
    ...rental,
    [kind === 'delivery' ? 'deliveryNotes' : 'returnNotes']: changed,
  })
  const isKnown = notes.some(({ id }) => id === noteId)
  if (patch === null) return isKnown ? withNotes(notes.filter(({ id }) => id !== noteId)) : rental
  if (!isRecord(patch)) return rental
  if (isKnown) return withNotes(notes.map((note) => (note.id === noteId ? { ...note, ...patch } : note)))
  return patch.id === noteId ? withNotes([...notes, { ...patch, id: noteId }]) : rental
}
