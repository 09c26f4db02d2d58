import { dayMs } from '@common/wallTime'
import { type KeyboardEvent, type MouseEvent, memo, useLayoutEffect, useMemo, useRef } from 'react'
import { type CalendarEntry, layoutDays } from '@/data/calendar'
import type { MissingItem } from '@/data/checklists'
import type { DayHoursTier } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { type DayFormats, useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend, monthFrom, weekOf, weeksOfMonth } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { CoverMark, type LapsesOn } from '../CoverMark'
import type { ClashDays } from '../clashPicture'
import { LoggedHours } from '../LoggedHours'
import { ReturnFollowUp } from '../ReturnFollowUp'
import { Bars } from './Bars'
import { useDayDrag } from './useDayDrag'
import './MonthView.css'

/** More would push the rest of the month off the screen; the list has them all. */
const maxLanes = 6

export interface GridProps {
  entries: readonly CalendarEntry[]
  /** The chosen day, which also says what is in view. */
  day: number
  today: number
  isHoliday: (day: number) => boolean
  clashes: ClashDays
  logged: ReadonlyMap<number, DayHoursTier>
  /** What did not come back from a shoot. */
  missing: ReadonlyMap<number, readonly MissingItem[]>
  lapsesOn: LapsesOn
  activeId?: string
  onDay: (day: number) => void
  /** Days for a new event. */
  onCreate: (first: number, last: number) => void
  onOpen: (entry: CalendarEntry) => void
  onMove: (entry: CalendarEntry, days: number, edge?: 'end') => void
  onShowDay: (day: number) => void
}

const dayKeys: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }

/** A month of weeks. Days and events are dragged with the mouse; keys move from day to day, and with Shift an event. */
export function MonthView(props: GridProps) {
  const { entries, day: chosen, onCreate, onOpen, onMove, onDay, onShowDay } = props
  const formats = useDayFormats()
  const grid = useRef<HTMLDivElement>(null)
  const drag = useDayDrag({ grid, entries, onCreate, onOpen, onMove })
  const month = monthFrom(chosen)
  const weeks = useMemo(() => weeksOfMonth(month), [month])

  // In another week or month they have another element, which the next key is meant for.
  const movedTo = useRef<string>(undefined)
  useLayoutEffect(() => {
    if (!movedTo.current) return
    grid.current?.querySelector<HTMLElement>(movedTo.current)?.focus()
    movedTo.current = undefined
  })

  const handleKey = (event: KeyboardEvent) => {
    const days = dayKeys[event.key]
    const target = event.target as HTMLElement
    if (!days) return
    const entry = entries.find(({ id }) => id === target.dataset.entry)
    if (entry && event.shiftKey) {
      onMove(entry, days)
      const first = Math.max(entry.first, weeks[0] ?? 0) + days
      if (first < (weeks[0] ?? 0) || first > (weeks.at(-1) ?? 0) + 6) onDay(first)
      movedTo.current = `[data-entry="${CSS.escape(entry.id)}"]`
    } else if (target.dataset.date) {
      onDay(chosen + days)
      movedTo.current = `[data-date="${chosen + days}"]`
    } else return
    event.preventDefault()
  }

  const handleClick = (event: MouseEvent) => {
    const { date, more } = (event.target as HTMLElement).closest('button')?.dataset ?? {}
    if (date) onCreate(Number(date), Number(date))
    else if (more) onShowDay(Number(more))
    else drag.click(event)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys and drags that bubble up from its buttons
    <div
      className="cal-month ui-card"
      ref={grid}
      onPointerDown={drag.press}
      onClick={handleClick}
      onKeyDown={handleKey}
    >
      <div className="cal-weekdays" aria-hidden="true">
        {weeks[0] !== undefined &&
          Array.from({ length: 7 }, (_, index) => {
            const weekday = (weeks[0] ?? 0) + index
            return <span key={weekday}>{formats.weekday(weekday)}</span>
          })}
      </div>
      {weeks.map((start) => (
        <Week
          key={start}
          start={start}
          month={month}
          chosen={weekOf(chosen) === start ? chosen : undefined}
          formats={formats}
          entries={drag.entries}
          activeId={drag.activeId ?? props.activeId}
          today={props.today}
          isHoliday={props.isHoliday}
          clashes={props.clashes}
          logged={props.logged}
          missing={props.missing}
          lapsesOn={props.lapsesOn}
        />
      ))}
    </div>
  )
}

interface WeekProps
  extends Pick<
    GridProps,
    'entries' | 'today' | 'isHoliday' | 'clashes' | 'logged' | 'missing' | 'lapsesOn' | 'activeId'
  > {
  start: number
  /** The first day of the month in view. */
  month: number
  /** The chosen day, where it is one of these. */
  chosen?: number
  formats: DayFormats
}

/** Hundreds of bars in a busy month: only what its props say may draw them again. */
const Week = memo(function Week({
  start,
  month,
  chosen,
  formats,
  entries,
  today,
  isHoliday,
  clashes,
  logged,
  missing,
  lapsesOn,
  activeId,
}: WeekProps) {
  const { t } = useTranslation()
  const row = useMemo(() => layoutDays(entries, start, 7, maxLanes), [entries, start])
  const nextMonth = monthFrom(month, 1)
  return (
    <div
      className="cal-week"
      data-start={start}
      style={{ minHeight: 34 + row.lanes * 30 + (row.hidden.some(Boolean) ? 24 : 0) }}
    >
      {row.hidden.map((hidden, index) => {
        const day = start + index
        const isOther = day < month || day >= nextMonth
        const isFree = isHoliday(day)
        const date = new Date(day * dayMs).getUTCDate()
        return (
          <div
            key={day}
            className={classNames(
              'cal-day',
              (isWeekend(day) || isFree) && 'is-free',
              day < today && 'is-past',
              isOther && 'is-other',
              day === today && 'is-today',
            )}
            title={isFree ? t('calendar.holiday', 'Public holiday') : undefined}
          >
            <button
              type="button"
              className="date"
              data-date={day}
              tabIndex={day === chosen ? 0 : -1}
              aria-current={day === today ? 'date' : undefined}
              aria-label={t('calendar.newOn', 'New event on {day}', { day: formats.full(day) })}
            >
              {date === 1 || (isOther && index === 0) ? formats.dayAndMonth(day) : date}
            </button>
            <LoggedHours logged={logged.get(day)} />
            <CoverMark lapses={lapsesOn(day)} />
            <ReturnFollowUp items={missing.get(day)} t={t} />
            {hidden > 0 && (
              <button type="button" className="more" data-more={day}>
                {t('calendar.more', '+{count} more', { count: hidden })}
              </button>
            )}
          </div>
        )
      })}
      <Bars row={row} start={start} today={today} clashes={clashes} activeId={activeId} />
    </div>
  )
})
