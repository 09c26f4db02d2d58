/*
 * Shows the current day as a menu button between two arrows. The arrows go one step through
 * `days`, while the menu lists them all and opens the dialog for a new one. The choice leaves
 * through `onDay` or `onStart` and comes back as `day`; only whether the dialog is open is kept
 * here.
 */
import { CalendarPlus, ChevronDown, ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import { formatWeekday } from '@/shared/utils/dates'
import { NewDayDialog } from './NewDayDialog'

interface DayChoiceProps {
  day: ShootingDay
  /**
   * Expected oldest first: the left arrow takes the entry before, and the menu turns the list
   * round to put the latest on top.
   */
  days: readonly ShootingDay[]
  today: string
  onDay: (id: string) => void
  /**
   * Takes a date and not an id, since there may be no day for it yet.
   */
  onStart: (date: string) => void
}

/** Which day the report is about, with the ways to its neighbours and to all others. */
export function DayChoice({ day, days, today, onDay, onStart }: DayChoiceProps) {
  const { t, locale } = useTranslation()
  const [isAdding, setIsAdding] = useState(false)
  // Compares ids, so `day` needn't be the same object as the one in the list. At position 0 of
  // three days, `days[-1]` is undefined and the left arrow is disabled, while the right one leads
  // to `days[1]`; at position 2 it is the other way round.
  const position = days.findIndex(({ id }) => id === day.id)
  const before = days[position - 1]
  const next = days[position + 1]
  // A missing number and 0 both show as a dash.
  const numberOf = ({ shootDayNumber }: ShootingDay) =>
    t('dailyReport.day', 'Day {day}', { day: shootDayNumber || '—' })
  const dateOf = ({ date }: ShootingDay) => formatWeekday(date, locale) || '—'
  return (
    <div className="report-day">
      <IconButton
        icon={ChevronLeft}
        variant="default"
        label={t('dailyReport.before', 'Day before')}
        disabled={!before}
        onClick={() => before && onDay(before.id)}
      />
      <Menu
        align="start"
        trigger={
          <button
            type="button"
            className="ui-button quiet report-day-name"
            aria-label={t('dailyReport.editor.dayHeading', 'Shoot Day {n} — {date}', {
              n: day.shootDayNumber || '—',
              date: dateOf(day),
            })}
          >
            <b>{numberOf(day)}</b> <span className="secondary clip">{dateOf(day)}</span>{' '}
            <ChevronDown className="desk" />
          </button>
        }
        items={[
          ...[...days].reverse().map((other) => ({
            label: `${numberOf(other)}, ${dateOf(other)}`,
            detail: other.unit,
            checked: other.id === day.id,
            closes: true,
            onSelect: () => onDay(other.id),
          })),
          'line',
          {
            label: t('dailyReport.newDay.title', 'New report'),
            edits: true,
            icon: CalendarPlus,
            // The dialog is mounted only while this is set, so each opening begins with today
            // again and not with the date picked last.
            onSelect: () => setIsAdding(true),
          },
        ]}
      />
      <IconButton
        icon={ChevronRight}
        variant="default"
        label={t('dailyReport.next', 'Next day')}
        disabled={!next}
        onClick={() => next && onDay(next.id)}
      />
      {isAdding && <NewDayDialog {...{ today, days, onStart }} onClose={() => setIsAdding(false)} />}
    </div>
  )
}
