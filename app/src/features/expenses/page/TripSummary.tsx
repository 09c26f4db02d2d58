/*
 * Lists what a trip brought in: an amount for each day, then nights, then a deduction for meals
 * paid elsewhere. The amounts for days and nights are the saved ones from computedBreakdown; they
 * are not worked out again for the list. Beside that, recheckTravelExpense recomputes the trip,
 * and a badge tells whether the result agrees with what was saved. Drafts also get a link to the
 * page where the trip is edited.
 */
import { Pencil } from 'lucide-react'
import { mealsInWeeks } from '@/core/expenses'
import { useRecords } from '@/core/records'
import { recheckTravelExpense } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { Badge, ButtonLink } from '@/shared/components'
import { formatDateSpan, formatWeekday } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'

/**
 * The part of a saved day that is shown here. The date is also the key of the row, so it has to be
 * unique within a trip.
 */
interface TripDay {
  date: string
  dayAmount: number
}

/** What a trip came to, day by day, in the place of a receipt. */
export function TripSummary({ expense }: { expense: Expense }) {
  const { t, locale } = useTranslation()
  const { id, travel = {}, status = 'draft' } = expense
  // Only the three states match, mismatch and error have a badge; with any other the line stays
  // without one.
  const check = recheckTravelExpense(travel)
  const days = (travel.computedBreakdown?.details ?? []) as readonly TripDay[]
  // The start of the first leg, then the end of each leg: from Kiel to Bonn and on to Kiel gives
  // 'Kiel → Bonn → Kiel'. Empty places are dropped, and if none is left, the heading shows the
  // dates instead.
  const places = [travel.legs?.[0]?.from, ...(travel.legs ?? []).map(({ to }) => to)].filter(Boolean)
  // Comes as a positive sum and is shown with a minus: 28 appears as a deduction of 28.
  const meals = mealsInWeeks(expense, useRecords(timesheetProjects), useRecords(timeEntries))
  // This is a sum of money, not a count of nights. Without a breakdown it is 0, and its row is
  // left out.
  const nights = travel.computedBreakdown?.uebernachtungspauschale ?? 0
  return (
    <section className="ui-card trip-summary">
      <h2>{places.join(' → ') || formatDateSpan(travel.startAt, travel.endAt)}</h2>
      <ul>
        {days.map(({ date, dayAmount }) => (
          <li key={date} className="line">
            <span className="grow">{formatWeekday(date, locale)}</span>
            {formatSum(dayAmount, locale)} €
          </li>
        ))}
        {nights > 0 && (
          <li className="line">
            <span className="grow">{t('timeTracking.trip.lodging', 'Nights')}</span>
            {formatSum(nights, locale)} €
          </li>
        )}
        {meals > 0 && (
          <li className="line">
            <span className="grow">{t('expenses.trip.inWeeks', 'Paid with your timesheet')}</span>
            {formatSum(-meals, locale)} €
          </li>
        )}
      </ul>
      <p className="line">
        {check.state === 'match' && <Badge>{t('expenses.trip.match', 'Recomputed — matches saved')}</Badge>}
        {check.state === 'mismatch' && (
          <Badge tone="warning">
            {t('expenses.trip.mismatch', 'Mismatch — recomputed total is {amount}', {
              amount: `${formatSum(check.recomputed, locale)} €`,
            })}
          </Badge>
        )}
        {check.state === 'error' && (
          <Badge tone="warning" title={check.message}>
            {t('expenses.trip.error', 'Could not recompute this trip')}
          </Badge>
        )}
        <span className="grow" />
        {status === 'draft' && (
          <ButtonLink icon={Pencil} to={`/accounting/expenses/travel/${id}`}>
            {t('expenses.trip.edit', 'Edit trip')}
          </ButtonLink>
        )}
      </p>
    </section>
  )
}
