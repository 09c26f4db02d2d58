/*
 * Compares the weeks that were handed in with the entries as they are now, and warns about one
 * that differs. Each week's entries are cut out by entriesWithin and judged by reviewOf, whose
 * differing days and two sums fill the notice. The way out depends on the status: a button to hand
 * in again, or for an approved week the advice to ask the owner.
 */
import { dayNumber } from '@common/wallTime'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { weekNumber } from '@/shared/utils/calendarDays'
import { entriesWithin } from '../entriesWithin'
import { useCurrencySign, useFigures } from '../useFigures'
import type { AnyEntry } from '../useTimesheet'
import { reviewOf } from './weekReview'

interface LateDaysProps {
  sheet: TimesheetProject
  entries: readonly AnyEntry[]
  /**
   * The Monday of the week being handed in, or null. The button is busy only if that is the week
   * shown.
   */
  busyWeek: number | null
  /** Missing where there is nobody to hand a week in to. */
  onHandIn?: (monday: number) => void
}

/** Says which week production has otherwise than it stands here, as when a day came late from another device. */
export function LateDays({ sheet, entries, busyWeek, onHandIn }: LateDaysProps) {
  const { t } = useTranslation()
  const { money } = useFigures()
  const { weekday } = useDayFormats()
  const sign = useCurrencySign(sheet)
  const offlineReason = useOfflineReason()
  const mondays = [...new Set(sheet.handedInWeeks?.map(({ weekStart }) => dayNumber(weekStart)))].sort()
  // The end is exclusive: for Monday 100 the entries run from day 100 to 106, and 107 belongs to
  // the next week.
  const weeks = mondays.map((monday) => ({
    monday,
    review: reviewOf(sheet, monday, entriesWithin(entries, monday, monday + 7)),
  }))
  // One notice at a time. Another differing week shows up once this one no longer differs.
  const late = weeks.find(({ review }) => review.differing.length)
  // Without a way to hand in, even an approved week that differs goes unmentioned.
  if (!late || !onHandIn) return null
  const { monday, review } = late
  // The day of the month is cut from the text and read as a number, which drops a leading zero:
  // "2026-02-05" gives 5.
  const days = review.differing.map((date) => `${weekday(dayNumber(date))} ${Number(date.slice(8))}`)
  const isApproved = review.status === 'approved'
  return (
    <Notice
      tone="warning"
      title={t('timeTracking.handIn.late', 'Week {number} has changed since you handed it in', {
        number: weekNumber(monday),
      })}
      actions={
        !isApproved && (
          <Button busy={busyWeek === monday} disabledReason={offlineReason} onClick={() => onHandIn(monday)}>
            {t('timeTracking.handIn.again', 'Hand in again')}
          </Button>
        )
      }
    >
      {t('timeTracking.handIn.lateText', 'Production reads {there}, here it is {here}: {days}.', {
        there: `${money(review.pay)}\u00a0${sign}`,
        here: `${money(review.payHere)}\u00a0${sign}`,
        days: days.join(', '),
      })}{' '}
      {isApproved &&
        t('timeTracking.handIn.lateApproved', 'It is approved: ask the owner of the project to return it.')}
    </Notice>
  )
}
