import { Lock } from 'lucide-react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useCurrencySign, useFigures } from '../useFigures'
import type { WeekReview } from './weekReview'
import './LockNote.css'

export interface WeekActions {
  /** The review of the week that the chosen day is in. */
  review: WeekReview
  isBusy: boolean
  /** The last day on which anybody works in it is noted. */
  isNoted?: boolean
  /** That day has passed, whether the person has worked on it or not. */
  isOver?: boolean
  /** Missing where there is nobody to hand the week in to, or the page has this button already. */
  onHandIn?: () => void
  onTakeBack: () => void
}

interface LockNoteProps extends WeekActions {
  sheet: TimesheetProject
}

/** Why a day can't be changed now, what production has of its week, and the way to change it all the same. */
export function LockNote({ sheet, review, isBusy, onHandIn, onTakeBack }: LockNoteProps) {
  const { t } = useTranslation()
  const offlineReason = useOfflineReason()
  const text = useReviewText(sheet, review)
  const { status, differing } = review
  const isLate = differing.length > 0 && !!onHandIn
  if (status === 'open') return null
  return (
    <div className={`lock-note is-${status}`}>
      {status !== 'rejected' && <Lock aria-hidden="true" />}
      <p className="grow">{text}</p>
      {status === 'submitted' && (
        <Button
          size="sm"
          busy={isBusy}
          disabledReason={offlineReason}
          onClick={isLate ? onHandIn : onTakeBack}
        >
          {isLate
            ? t('timeTracking.handIn.again', 'Hand in again')
            : t('timeTracking.handIn.change', 'Change')}
        </Button>
      )}
    </div>
  )
}

function useReviewText(sheet: TimesheetProject, review: WeekReview): string {
  const { t } = useTranslation()
  const { money } = useFigures()
  const sign = useCurrencySign(sheet)
  const { status, reason, pay, payBefore, payHere, differing } = review
  const inMoney = (amount: number) => `${money(amount)}\u00a0${sign}`
  const amounts = { amount: inMoney(pay), before: inMoney(payBefore) }
  if (status === 'rejected') {
    return reason
      ? t('timeTracking.handIn.returnedReason', 'This week was returned: {reason}', { reason })
      : t('timeTracking.handIn.returnedText', 'This week was returned. Correct it, and hand it in again.')
  }
  if (status === 'submitted' && differing.length) {
    return t('timeTracking.handIn.lateHere', 'Production reads {there}, here it is {here}.', {
      there: inMoney(pay),
      here: inMoney(payHere),
    })
  }
  if (status === 'submitted')
    return t('timeTracking.handIn.submittedWith', 'This week is handed in with {amount}.', amounts)
  const approved =
    pay === payBefore
      ? t('timeTracking.handIn.approvedWith', 'This week is approved with {amount}.', amounts)
      : t(
          'timeTracking.handIn.changedPay',
          'This week is approved with {amount} in place of {before}.',
          amounts,
        )
  const why = reason && t('timeTracking.handIn.changedReason', 'Reason: {reason}.', { reason })
  return [approved, why, t('timeTracking.handIn.onlyOwner', 'Only the owner of the project can return it.')]
    .filter(Boolean)
    .join(' ')
}
