/*
 * Builds the sheet of one note from the rental and the stored gear, and hands it to useNotePaper
 * on a press. Whether the note is finalized is not checked here, so whoever shows the button
 * decides that.
 */
import { FileDown } from 'lucide-react'
import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { buildNoteSheet, type NoteRef } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useNotePaper } from './useNotePaper'

/** Makes the PDF of a finalized note, without opening it. */
export function NotePaperButton({ rental, kind, noteId }: NoteRef & { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const gear = useRecords(ownedGear)
  // Unlike the note dialog, this passes no serials at others. The memo spares a rebuild until the
  // rental, the note or the gear changes.
  const sheet = useMemo(
    () => buildNoteSheet(rental, { kind, noteId }, new Map(gear.map((item) => [item.id, item]))),
    [rental, kind, noteId, gear],
  )
  const { isMaking, make } = useNotePaper(rental, { kind, noteId }, sheet)
  return (
    <Button icon={FileDown} busy={isMaking} onClick={() => void make()}>
      {kind === 'delivery'
        ? t('handover.deliveryPdf', 'Delivery note as PDF')
        : t('handover.returnPdf', 'Return note as PDF')}
    </Button>
  )
}
