import { lenderOf, noteOwner } from '@/core/rental'
import type { PdfDocuments } from '@/data/pdf'
import { groupItemsByCategory, type NoteRef, type NoteRow, type NoteSheet, partyOf } from '@/data/rental'
import type { Translate } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { noteIssuesOf } from './noteIssues'

/** What is no text stands behind it. */
type Paper = Omit<PdfDocuments['handoverNote'], 'sheets' | 'scans'>

const lineOf = (row: NoteRow, t: Translate): Paper['groups'][number]['items'][number] => {
  const { item, units } = row
  return {
    name: item.name?.trim() || item.description?.trim() || '',
    quantity: units.length,
    parts: (item.components ?? []).map(({ name, quantity }) => ({ name, quantity })),
    serials: units
      .map(({ serial }) => serial)
      .filter(Boolean)
      .sort(),
    isChecked: units.every(({ parts: [body], condition }) => condition && body?.condition !== 'missing'),
    issues: noteIssuesOf(row, t),
    note: item.note?.trim() ?? '',
    categoryId: item.categoryId,
  }
}

/** What the paper of a note says. That of a closed one follows from what was stamped then. */
export function collectHandoverNote(
  { kind, noteId }: NoteRef,
  { rental, note, rows }: NoteSheet,
  t: Translate,
): Paper {
  const { logo } = lenderOf(rental)
  // Whoever had entered nothing about their business yet is still to be named.
  const owner = note.coveredFacts?.owner?.name ? note.coveredFacts.owner : noteOwner(rental)
  const { renter_name = '', renter_address = '', name = '', renter_reference = '' } = rental
  const lines = rows.filter(({ units }) => units.length).map((row) => lineOf(row, t))
  const nonEmpty = (texts: (string | undefined)[]) => texts.flatMap((text) => text?.trim() || [])
  return {
    kind,
    isPartial: !!noteId,
    name: name.trim(),
    reference: renter_reference.trim(),
    day: note.noteDate || toIsoDay(note.finalizedAt ?? new Date()),
    renter: { name: renter_name.trim(), lines: nonEmpty(renter_address.split('\n')) },
    owner,
    ...(logo && { logo }),
    pickup: { at: rental.pickup_at ?? '', place: rental.pickup_location ?? '' },
    return: { at: rental.return_at ?? '', place: rental.return_location ?? '' },
    period: { start: rental.start_date ?? '', end: rental.end_date || rental.start_date || '' },
    groups: groupItemsByCategory(lines, rental.categories, {
      uncategorizedLabel: t('subrentals.form.uncategorized', 'Uncategorized'),
    }),
    remarks: note.notes?.trim() ?? '',
    signatures: [
      {
        ...partyOf(rental, kind),
        image: note.signatureData ?? '',
        signedAt: note.signedAt ?? '',
      },
      {
        name: owner.name,
        onBehalfOf: '',
        image: note.houseSignatureData ?? '',
        signedAt: note.houseSignedAt ?? '',
      },
    ],
  }
}
