/*
 * Asks for confirmation before days are handed in again whose pay has changed although nobody
 * edited them. It calculates nothing: the count and both sums arrive ready in days, and the answer
 * goes back through onHandIn or onCancel.
 */
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import { useCurrencySign, useFigures } from '../useFigures'
import type { Repriced } from './repricedDays'

interface RepricedDialogProps {
  sheet: TimesheetProject
  /**
   * The count chooses between the singular and the plural text, and the sums are totals over those
   * days, not amounts for each day.
   */
  days: Repriced
  onHandIn: () => void
  onCancel: () => void
}

/** Names both sums before production gets other figures for days that nobody has changed. */
export function RepricedDialog({ sheet, days, onHandIn, onCancel }: RepricedDialogProps) {
  const { t, tPlural } = useTranslation()
  const { money } = useFigures()
  // Both sums carry the sign of the sheet's currency, joined by a space that does not break, so an
  // amount and its sign stay on one line.
  const sign = useCurrencySign(sheet)
  const { count, before, now } = days
  return (
    <ConfirmDialog
      isOpen
      isBinding
      title={t('timeTracking.handIn.repriced', 'These days pay otherwise than before')}
      message={tPlural(
        'timeTracking.handIn.repricedText',
        count,
        {
          one: 'One day that nobody has changed was handed in with {before}. By the present rate and rules it is {now}.',
          other:
            '{count} days that nobody has changed were handed in with {before}. By the present rate and rules it is {now}.',
        },
        { before: `${money(before)}\u00a0${sign}`, now: `${money(now)}\u00a0${sign}` },
      )}
      confirmText={t('timeTracking.handIn.again', 'Hand in again')}
      onConfirm={onHandIn}
      onCancel={onCancel}
    />
  )
}
