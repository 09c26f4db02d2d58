import { dayNumber, toDay } from '@common/wallTime'
import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Holidays } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { weekOf } from '@/shared/utils/calendarDays'
import { DayForm } from '../day/DayForm'
import { removeDay } from '../dayEdits'
import type { Clipboard } from '../useClipboard'
import { usePlannedDays } from '../usePlannedDays'
import type { AnyEntry, Timesheet } from '../useTimesheet'
import { axisOf, placeOn } from './axis'
import { DayRow } from './DayRow'
import { WeekHead } from './WeekHead'
import './DayList.css'

interface DayListProps {
  sheet: TimesheetProject
  timesheet: Timesheet
  day: number
  today: number
  isPhone: boolean
  /** The chosen day is edited within the list; otherwise below it. */
  hasPanel: boolean
  clipboard: Clipboard
  holidays: Holidays
  onHandIn?: (monday: number) => void
  /** The chosen day can only be read. */
  isLocked: boolean
  onDay: (day: number) => void
}

const noEntries: readonly AnyEntry[] = []

const range = (first: number, last: number) =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)

/** The days of a month by weeks: with a mouse the newest on top, beside the form; on phones at the end, above it. */
export function DayList({
  sheet,
  timesheet,
  day,
  today,
  isPhone,
  hasPanel,
  clipboard,
  holidays,
  onHandIn,
  isLocked,
  onDay,
}: DayListProps) {
  const { t, tPlural } = useTranslation()
  const list = useRef<HTMLDivElement>(null)
  const { ofMonth, byDay, byWeek, loggedWeeks, first, last } = timesheet
  const { from, to } = axisOf(ofMonth)
  const axis = useMemo(() => ({ from, to }), [from, to])
  // Nobody scrolls past days that are still to come.
  const end = Math.min(last, Math.max(today, day, ...byDay.keys()))
  const planned = usePlannedDays(sheet, first, last)
  const ahead = planned.filter((date) => date > end)
  const [showsAhead, setShowsAhead] = useState(false)
  const [showsEarlier, setShowsEarlier] = useState(false)
  const usualBegin = Math.min(
    Math.max(first, dayNumber(sheet.startDate) || first),
    day,
    ...byDay.keys(),
    ...planned,
  )
  const begin = showsEarlier ? first : usualBegin
  const days = [...range(begin, end), ...(showsAhead ? ahead : [])]
  if (hasPanel) days.reverse()
  const weeks = [...new Set(days.map(weekOf))]

  // biome-ignore lint/correctness/useExhaustiveDependencies: the row of another day comes into view
  useEffect(() => {
    if (!hasPanel)
      list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  }, [hasPanel, day])

  const handleKey = (event: KeyboardEvent<HTMLDivElement>) => {
    const row = (event.target as HTMLElement).closest<HTMLElement>('.time-day')
    if (!row) return
    const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('.time-day')]
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) rows[rows.indexOf(row) + step]?.focus()
    else if (event.key === 'Delete' || event.key === 'Backspace') {
      const entry = byDay.get(dayNumber(row.dataset.day))?.[0]
      if (entry) removeDay(t, entry)
    } else return
    event.preventDefault()
  }

  const plannedAhead = ahead.length > 0 && (
    <Button variant="quiet" aria-expanded={showsAhead} onClick={() => setShowsAhead(!showsAhead)}>
      {tPlural('timeTracking.day.ahead', ahead.length, {
        one: '{count} planned day ahead',
        other: '{count} planned days ahead',
      })}
    </Button>
  )
  // Journeys often begin before the first day that was agreed.
  const earlier = usualBegin > first && (
    <Button variant="quiet" aria-expanded={showsEarlier} onClick={() => setShowsEarlier(!showsEarlier)}>
      {t('timeTracking.day.earlier', 'Earlier days')}
    </Button>
  )
  const hourMarks = range(0, Math.floor((to - from) / 240)).map((mark) => from + mark * 240)
  const style = {
    '--time-night': `${placeOn(axis, 22 * 60)}%`,
    '--time-morning': `${placeOn(axis, 30 * 60)}%`,
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys that bubble up from its buttons
    <div className="time-list ui-card" ref={list} style={style as object} onKeyDown={handleKey}>
      {!isPhone && (
        <div className="axis" aria-hidden="true">
          <span />
          <span className="hours-axis">
            {hourMarks.map((time) => (
              <i key={time} style={{ left: `${placeOn(axis, time)}%` }}>
                {String((time / 60) % 24).padStart(2, '0')}
              </i>
            ))}
          </span>
          <span />
          <span>{t('timeTracking.totals.hours', 'Hours')}</span>
          <span>{t('timeTracking.totals.overtime', 'Overtime')}</span>
          <span>{t('timeTracking.totals.pay', 'Pay')}</span>
        </div>
      )}
      {hasPanel ? plannedAhead : earlier}
      {weeks.map((monday) => (
        <section key={monday}>
          <WeekHead
            sheet={sheet}
            monday={monday}
            first={Math.max(monday, first)}
            last={Math.min(monday + 6, last)}
            entries={byWeek.get(monday) ?? noEntries}
            isEmpty={!loggedWeeks.has(monday)}
            clipboard={clipboard}
            onHandIn={onHandIn}
          />
          {days
            .filter((date) => weekOf(date) === monday)
            .flatMap((date) => {
              const entries = byDay.get(date) ?? [undefined]
              return entries.map((entry, index) =>
                date === day && hasPanel && index === 0 && !isLocked ? (
                  <DayForm key={date} sheet={sheet} day={date} entry={entry} onDay={onDay} />
                ) : (
                  <DayRow
                    key={entry?.id ?? date}
                    day={date}
                    entry={entry}
                    axis={axis}
                    isPicked={date === day}
                    isHoliday={holidays.has(toDay(date))}
                    isOver={date < today}
                    onDay={onDay}
                  />
                ),
              )
            })}
        </section>
      ))}
      {hasPanel ? earlier : plannedAhead}
    </div>
  )
}
