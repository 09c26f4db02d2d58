/*
 * Draws one month as a table of buttons and reports the pressed day as text. Days are handled as
 * day numbers inside, so steps are plain sums; toDay turns them back for limits and for onChoose.
 * The cursor drives everything: the month shown follows from it, and its button alone can be
 * reached with Tab. Moving the cursor chooses nothing, only a press does.
 */
import { dayNumber, toDay } from '@common/wallTime'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useToday } from '@/shared/hooks/ui/useToday'
import { monthFrom, sameDayOf, weeksOfMonth } from '@/shared/utils/calendarDays'
import { IconButton } from '../Button'
import type { DayLimits } from './readDay'

interface DayCalendarProps extends DayLimits {
  value: string
  onChoose: (day: string) => void
}

const week = [0, 1, 2, 3, 4, 5, 6]

/** One month to choose a day from. Arrows move by a day or a week, Page Up and Page Down by a month. */
export function DayCalendar({ value, min, max, onChoose }: DayCalendarProps) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const today = dayNumber(useToday())
  const chosen = dayNumber(value)
  // Opens at the chosen day, else at the first limit, else today: the first number above 0 wins,
  // so a value without a day falls through.
  const [cursor, setCursor] = useState(() => [chosen, dayNumber(min), today].find((day) => day > 0) ?? today)
  const table = useRef<HTMLTableElement>(null)
  // True after a key, false after a month button: tells the effect whether the focus should go
  // along.
  const hasMoved = useRef(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus follows the day
  useEffect(() => {
    // Runs after the render, when the button of the new day exists, even in another month.
    if (hasMoved.current) table.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  }, [cursor])

  const month = monthFrom(cursor)
  // Days written YYYY-MM-DD sort as text in calendar order: "2026-09-30" < "2026-10-01". Both
  // limits can themselves be chosen, and an empty one sets no bound.
  const isOutside = (day: number) => (!!min && toDay(day) < min) || (!!max && toDay(day) > max)
  const turn = (months: number) => {
    // Without this, an arrow key pressed earlier would let the effect pull the focus from the
    // month button into the table.
    hasMoved.current = false
    setCursor(sameDayOf(cursor, months))
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    // Steps may leave the month: ArrowDown on 28 January gives 4 February, and the table turns
    // with it. End is the day before the next month's first.
    const targets: Readonly<Record<string, number>> = {
      ArrowLeft: cursor - 1,
      ArrowRight: cursor + 1,
      ArrowUp: cursor - 7,
      ArrowDown: cursor + 7,
      PageUp: sameDayOf(cursor, -1),
      PageDown: sameDayOf(cursor, 1),
      Home: month,
      End: monthFrom(cursor, 1) - 1,
    }
    const target = targets[event.key]
    // Other keys keep their usual effect, so Enter still presses the focused day.
    if (target === undefined) return
    event.preventDefault()
    hasMoved.current = true
    setCursor(target)
  }
  return (
    <>
      <header>
        {/* The day has the focus when the calendar opens, and keys of its own for months. */}
        <IconButton
          icon={ChevronLeft}
          size="sm"
          tabIndex={-1}
          label={t('ui.day.previous', 'Previous month')}
          onClick={() => turn(-1)}
        />
        <b aria-live="polite">{formats.month(month)}</b>
        <IconButton
          icon={ChevronRight}
          size="sm"
          tabIndex={-1}
          label={t('ui.day.next', 'Next month')}
          onClick={() => turn(1)}
        />
      </header>
      <table ref={table} className="ui-day-table" onKeyDown={handleKeyDown}>
        <thead>
          <tr>
            {week.map((index) => (
              <th key={index} scope="col" abbr={formats.weekdayName(index + 4)}>
                {formats.initial(index + 4 /* The fifth day of 1970 was a Monday. */)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeksOfMonth(month).map((monday) => (
            <tr key={monday}>
              {week.map((index) => {
                const day = monday + index
                return (
                  <td key={day}>
                    {monthFrom(day) === month && (
                      <button
                        type="button"
                        tabIndex={day === cursor ? 0 : -1}
                        aria-label={formats.wholeDay(day)}
                        aria-pressed={day === chosen}
                        aria-current={day === today ? 'date' : undefined}
                        disabled={isOutside(day)}
                        onClick={() => onChoose(toDay(day))}
                      >
                        {Number(toDay(day).slice(8))}
                      </button>
                    )}
                  </td>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </>
  )
}
