/*
 * Builds the PDF of a delivery or return note, saves it as a file and keeps a thumbnail of it for
 * the rental. The document is worded in the paper's language, which may differ from that of the
 * screen, while the toasts use the screen's. isMaking stays true until the work has ended, in
 * success or failure.
 */
import { useState } from 'react'
import { keepThumbnail, paperLanguageOf, withPaperGroups } from '@/core/rental'
import { readNoteScans } from '@/core/rental/scans'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { NoteRef, NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { usePreparedPdf } from '@/shared/hooks/documents/usePreparedPdf'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { saveFile } from '@/shared/utils/io/saveFile'
import { documentName } from '../words'
import { collectConditionSheets } from './collectConditionSheets'
import { collectHandoverNote } from './collectHandoverNote'

/** Makes the PDF of a note. */
export function useNotePaper(rental: RentalTransaction, ref: NoteRef, sheet: NoteSheet) {
  const { t } = useTranslation()
  const [isMaking, setIsMaking] = useState(false)
  const devices = useDevicesById()
  usePreparedPdf('handoverNote')
  const make = async () => {
    setIsMaking(true)
    try {
      // Loaded when a PDF is asked for. A load that fails ends in the catch below, like any other
      // failure.
      const [{ makeDocument }, { inPaperLanguage }] = await Promise.all([
        import('@/data/pdf'),
        import('@/data/pdf/paperTexts'),
      ])
      const language = paperLanguageOf(rental)
      // Only the collected note gets the rental with its groups; condition sheets and scans are
      // read from the sheet as it came in.
      const printed = { ...sheet, rental: await withPaperGroups(sheet.rental, language) }
      const data = {
        ...(await inPaperLanguage(language, (words) => collectHandoverNote(ref, printed, words))),
        sheets: ref.kind === 'delivery' ? await collectConditionSheets(sheet, devices) : [],
        scans: await readNoteScans(sheet.note.documents),
      }
      const file = await makeDocument('handoverNote', language, data)
      const slot = ref.kind === 'delivery' ? 'deliveryNote' : 'returnNote'
      const title = await inPaperLanguage(language, (words) => documentName(words, slot))
      // A renter_name of blanks trims to an empty string, so it takes || and not ?? to let the
      // rental's own name step in.
      const renter = rental.renter_name?.trim() || rental.name?.trim()
      const name = paperFileName({ name: renter }, title, data.day)
      const { status } = await saveFile(file, `${name}.pdf`)
      // Kept whatever status saveFile gave. A delivery note with the noteId n2 goes under
      // deliveryNote:n2, one without an id under plain deliveryNote.
      await keepThumbnail(rental, ref.noteId ? `${slot}:${ref.noteId}` : slot, file)
      // Any other status ends without a toast, since only a thrown error counts as a failure.
      if (status === 'saved') {
        showToast({
          type: 'success',
          message: t('subrentals.document.saved', 'PDF downloaded successfully.'),
        })
      }
    } catch (error) {
      reportError({ message: 'The PDF of a note was not made', error, source: 'useNotePaper' })
      showToast({
        type: 'error',
        message: t('subrentals.document.failed', 'PDF generation failed. Please try again.'),
      })
    } finally {
      setIsMaking(false)
    }
  }
  return { isMaking, make }
}
