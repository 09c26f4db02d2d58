/*
 * Gives the editing actions of one handover note. Each action is a function from the old note to
 * the new one, handed to changeNote, so it builds on the note it receives there and not on what
 * the screen last showed. Ticks, part conditions and swaps go through a second wrapper that
 * replaces only checkedItems.
 */
import { useMemo } from 'react'
import { changeNote } from '@/core/rental'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { DeliveryReturnNote } from '@/data/records/rentalTransactions'
import {
  type NoteKind,
  type NoteRow,
  withPartCondition,
  withRowChecked,
  withSwappedUnit,
} from '@/data/rental'
import { nowIso } from '@/shared/utils/plain'

export interface NoteActions {
  checkRow: (row: NoteRow, isChecked: boolean) => void
  setPart: (
    row: NoteRow,
    part: { unitId: string; partId?: string; condition: ReturnCondition | undefined },
  ) => void
  /** Puts one unit in the place of another on the note. */
  swapUnit: (row: NoteRow, units: { from: string; to: string }) => void
  set: (fields: Partial<DeliveryReturnNote>) => void
  sign: (side: 'renter' | 'house', signature: string | null) => void
}

/** Everything is written at once, into the note as it is then: several phones fill it together. */
export const useNoteActions = (id: string, kind: NoteKind, noteId: string | undefined): NoteActions =>
  useMemo(() => {
    // A note with finalizedAt is handed back as the same object, so no action from here alters it
    // once it is final.
    const change = (edit: (note: DeliveryReturnNote) => DeliveryReturnNote) =>
      changeNote(id, { kind, noteId }, (note) => (note.finalizedAt ? note : edit(note)))
    // An edit may yield undefined; the note then gets an empty object.
    const checks = (
      edit: (checks: DeliveryReturnNote['checkedItems']) => DeliveryReturnNote['checkedItems'],
    ) => change((note) => ({ ...note, checkedItems: edit(note.checkedItems) ?? {} }))
    return {
      checkRow: (row, isChecked) => checks((all) => withRowChecked(all, row, isChecked)),
      setPart: (row, part) => checks((all) => withPartCondition(all, row, part)),
      swapUnit: (row, units) => checks((all) => withSwappedUnit(all, row, units)),
      // The merge is shallow: a nested object in fields replaces the old one whole.
      set: (fields) => change((note) => ({ ...note, ...fields })),
      sign: (side, signature) =>
        change((note) => {
          // A null or empty signature clears the time along with the data, so no time is left
          // without a signature.
          const signed = signature ? nowIso() : ''
          return side === 'renter'
            ? { ...note, signatureData: signature ?? '', signedAt: signed }
            : { ...note, houseSignatureData: signature ?? '', houseSignedAt: signed }
        }),
    }
  }, [id, kind, noteId])
