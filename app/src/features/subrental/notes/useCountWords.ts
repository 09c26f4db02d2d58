import { countNote, type NoteKind, type NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'

/** What of a note is missing, broken or not ticked, in words. */
export function useCountWords(sheet: NoteSheet, kind: NoteKind, linesAtOthers: number) {
  const { t, tPlural } = useTranslation()
  const { total, checked, damaged, missing } = countNote(sheet)
  const { isClosed } = sheet
  const isDelivery = kind === 'delivery'
  const issues = [
    missing && tPlural('handover.missing', missing, { one: '{count} missing', other: '{count} missing' }),
    damaged && t('handover.damaged', '{count} damaged', { count: damaged }),
  ].filter(Boolean)
  /** What a press on the button means for whatever is still open. */
  const openEnds = [
    linesAtOthers > 0 &&
      tPlural('handover.linesAtOthers', linesAtOthers, {
        one: '{count} line is still with somebody else.',
        other: '{count} lines are still with somebody else.',
      }),
    total > checked &&
      (isDelivery
        ? tPlural('handover.untickedOut', total - checked, {
            one: '{count} unit is not ticked, and will still count as handed over.',
            other: '{count} units are not ticked, and will still count as handed over.',
          })
        : tPlural('handover.untickedBack', total - checked, {
            one: '{count} unit is not ticked, and will still count as back.',
            other: '{count} units are not ticked, and will still count as back.',
          })),
    !sheet.note.signatureData &&
      t('handover.nobodySigned', 'Nobody has signed yet. You get a paper to sign afterwards.'),
  ]
    .filter(Boolean)
    .join(' ')
  /** What was left open when the note was closed. */
  const countedAnyway =
    isClosed &&
    total > checked &&
    (isDelivery
      ? tPlural('handover.countedOut', total - checked, {
          one: '{count} unit was not ticked, and counts as handed over.',
          other: '{count} units were not ticked, and count as handed over.',
        })
      : tPlural('handover.countedBack', total - checked, {
          one: '{count} unit was not ticked, and counts as back.',
          other: '{count} units were not ticked, and count as back.',
        }))
  return { issues, openEnds, countedAnyway }
}
