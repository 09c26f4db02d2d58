/*
 * Shows a question on an expense whose receipt may be the fee for approved weeks, and keeps the
 * answer in the expense's coveredWeeks. That field has three states: undefined is unanswered, an
 * empty list is a no, and a list of week ids is a yes. A yes turns the question into one line with
 * a Change button, which sets the field back to undefined so that the question can return. A no
 * shows nothing more.
 */
import { dayNumber, toDay } from '@common/wallTime'
import { useState } from 'react'
import { useWeeksOfReceipt } from '@/core/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import type { ExpenseModel } from './useExpenseModel'

/** Asks whether a receipt is the fee for weeks that count as costs already. Answered once, it can be changed here. */
export function WeeksQuestion({ model: { expense, set } }: { model: ExpenseModel }) {
  const { t, tPlural, locale } = useTranslation()
  const weeks = useWeeksOfReceipt(expense)
  // Holds the ids that were unticked, not the ticked ones, so every week begins chosen, even one
  // that turns up later. The state outlives the answer while the component is mounted: after
  // Change the same boxes are still unticked.
  const [left, setLeft] = useState<readonly string[]>([])
  const { coveredWeeks } = expense
  if (coveredWeeks?.length) {
    return (
      <p className="line flex-wrap secondary">
        {tPlural('expenses.weeks.covered', coveredWeeks.length, {
          one: 'Counts in place of {count} approved week.',
          other: 'Counts in place of {count} approved weeks.',
        })}
        <Button size="sm" variant="quiet" onClick={() => set({ coveredWeeks: undefined })}>
          {t('expenses.weeks.change', 'Change')}
        </Button>
      </p>
    )
  }
  const [first] = weeks
  // An empty list is truthy, so a no ends here although it went past the check of the length
  // above.
  if (coveredWeeks || !first) return null
  // Filtered from the weeks on offer, so an id in left that is no longer among them can't reach
  // the answer.
  const chosen = weeks.filter(({ id }) => !left.includes(id))
  // Yes is disabled with nothing ticked, because the empty list it would store means no. Each
  // label runs from the Monday to six days later: a week that starts on the 1st reads as the 1st
  // to the 7th.
  return (
    <section>
      <Notice
        title={t('expenses.weeks.question', 'Is it for these weeks?')}
        actions={
          <>
            <Button
              size="sm"
              disabled={!chosen.length}
              onClick={() => set({ coveredWeeks: chosen.map(({ id }) => id) })}
            >
              {t('expenses.weeks.yes', 'Yes, count it once')}
            </Button>
            <Button size="sm" variant="quiet" onClick={() => set({ coveredWeeks: [] })}>
              {t('expenses.weeks.no', 'No, it is for something else')}
            </Button>
          </>
        }
      >
        {t('expenses.weeks.text', 'You approved them for {name}, so they count as a cost of the project.', {
          name: first.summary.crewName || expense.vendor || '',
        })}
        <div className="line flex-wrap">
          {weeks.map(({ id, week_start: monday, summary }) => (
            <Checkbox
              key={id}
              checked={!left.includes(id)}
              onChange={(isChosen) =>
                setLeft(isChosen ? left.filter((other) => other !== id) : [...left, id])
              }
            >
              {formatPeriodInWords(monday, toDay(dayNumber(monday) + 6), locale)}
              {' · '}
              {formatSum(summary.earnings, locale)} {currencyUnit(summary.currency)}
            </Checkbox>
          ))}
        </div>
      </Notice>
    </section>
  )
}
