import { isOutOfService } from '@/data/owned-gear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { gearIdOf, type NoteKind, type NoteRow, type NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { stateLabel } from '@/shared/components/gearStateWords'
import { useGearAtOthers } from './useGearAtOthers'

/**
 * Why gear that is about to go out can't: somebody else has it still, or it is out of service. And why some can't come
 * back: it never went out, as far as anybody has noted.
 */
export function useHurdles(rental: RentalTransaction, { rows, isClosed }: NoteSheet, kind: NoteKind) {
  const { t } = useTranslation()
  const gearAtOthers = useGearAtOthers(rental)
  const goesOut = ({ units }: NoteRow) => kind === 'delivery' && !isClosed && units.length > 0
  const atOthers = (row: NoteRow) => (goesOut(row) && gearAtOthers.get(gearIdOf(row.item))) || ''
  const outOfService = (row: NoteRow) =>
    goesOut(row) && row.gearItem && isOutOfService(row.gearItem) ? stateLabel(t, row.gearItem) : ''
  const undelivered = ({ isUndelivered, leftOut: count }: NoteRow) =>
    isUndelivered
      ? t('handover.undelivered', 'On no delivery note')
      : count > 0 && t('handover.moreUndelivered', '{count} more on no delivery note', { count })
  return {
    hurdleOf: (row: NoteRow): string =>
      [outOfService(row), atOthers(row), undelivered(row)].filter(Boolean).join(' · '),
    linesAtOthers: rows.filter(atOthers).length,
  }
}
