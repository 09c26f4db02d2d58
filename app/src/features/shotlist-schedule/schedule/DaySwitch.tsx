/*
 * Steps through the shooting days in the order of the list, not of the calendar, so days without a
 * shoot are skipped. It keeps no state: the neighbours are worked out from the open day with every
 * draw, and a press hands the chosen day to the caller. The short form has a button for today
 * where the long one names the date.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import type { ScheduleDay } from './scheduleDays'
import './DaySwitch.css'

interface DaySwitchProps {
  days: readonly ScheduleDay[]
  day: ScheduleDay
  /**
   * Has to be written the same way as the date of a day, because the two are compared as text.
   */
  today: string
  onDay: (day: ScheduleDay) => void
  /** Leaves out the name of the day, beside a board that has it already. */
  isShort?: boolean
}

/** Leads from one shooting day to the next, and back to today. */
export function DaySwitch({ days, day, today, onDay, isShort }: DaySwitchProps) {
  const { t, locale } = useTranslation()
  // Found by identity, so the open day must come from this very list. On the first of three days
  // the place is 0, and days[-1] is undefined, which disables the left arrow; on the last, days[3]
  // does the same for the right one.
  const place = days.indexOf(day)
  const previous = days[place - 1]
  const next = days[place + 1]
  // Undefined when there is no shoot today, which disables the button.
  const current = days.find(({ date }) => date === today)
  return (
    <div className="day-switch">
      <IconButton
        icon={ChevronLeft}
        label={t('preproduction.schedule.previous', 'Previous day')}
        disabled={!previous}
        onClick={() => previous && onDay(previous)}
      />
      {isShort ? (
        <Button variant="quiet" disabled={!current} onClick={() => current && onDay(current)}>
          {t('preproduction.schedule.today', 'Today')}
        </Button>
      ) : (
        <span>
          {formatPeriodInWords(day.date, day.date, locale)}{' '}
          <small>{t('preproduction.shot.dayName', 'Day {number}', { number: day.number })}</small>
        </span>
      )}
      <IconButton
        icon={ChevronRight}
        label={t('preproduction.schedule.next', 'Next day')}
        disabled={!next}
        onClick={() => next && onDay(next)}
      />
    </div>
  )
}
