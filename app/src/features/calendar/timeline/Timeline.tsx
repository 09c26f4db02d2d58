import type { ReactNode } from 'react'
import type { CalendarEntry } from '@/data/calendar'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend, weekOf } from '@/shared/utils/calendarDays'
import { type ClashDays, clashPicture } from '../clashPicture'
import { PeriodBar } from './PeriodBar'
import './Timeline.css'

export interface TimelineRow {
  id: string
  name: ReactNode
  entries: readonly CalendarEntry[]
  colorOf: (entry: CalendarEntry) => string
  /** Stands behind the bars. */
  children?: ReactNode
}

/** Within a bar, the days that its project leaves out; "" where it works through. */
function gapsIn({ days }: CalendarEntry, from: number, end: number): string {
  const edges = days ? [from - 1, ...days.filter((day) => day >= from && day < end), end] : []
  const at = (day: number) => `${((day - from) / (end - from)) * 100}%`
  const stops = edges.slice(1).flatMap((next, index) => {
    const first = (edges[index] ?? 0) + 1
    return first < next
      ? [
          `transparent ${at(first)}`,
          `var(--gap) ${at(first)}`,
          `var(--gap) ${at(next)}`,
          `transparent ${at(next)}`,
        ]
      : []
  })
  return stops.length ? `linear-gradient(to right, ${stops.join(', ')})` : ''
}

interface TimelineProps {
  rows: readonly TimelineRow[]
  first: number
  /** How many days are in view. */
  length: number
  today: number
  clashes?: ClashDays
  onOpen: (entry: CalendarEntry) => void
  onMove: (entry: CalendarEntry, days: number) => void
}

/** Time as length: a line for each row, from the first day to the last. */
export function Timeline({ rows, first, length, today, clashes, onOpen, onMove }: TimelineProps) {
  const formats = useDayFormats()
  const end = first + length
  const share = (days: number) => (days / length) * 100
  const weeks = Array.from(
    { length: Math.ceil(length / 7) + 1 },
    (_, index) => weekOf(first) + index * 7,
  ).filter((week) => week >= first && week < end)
  // Labels need room; of a long time only every other week has one.
  const step = Math.ceil(weeks.length / 14)
  const free = Array.from({ length }, (_, index) => first + index).filter((day) => isWeekend(day))
  return (
    <div className="cal-timeline ui-card">
      <div className="cal-line head">
        <span />
        <div aria-hidden="true">
          {weeks.map((week, index) =>
            index % step === 0 ? (
              <small key={week} style={{ left: `${share(week - first)}%` }}>
                {formats.dayAndMonth(week)}
              </small>
            ) : null,
          )}
        </div>
      </div>
      {rows.map(({ id, name, entries, colorOf, children }) => (
        <div key={id} className="cal-line">
          <span className="name">{name}</span>
          <div>
            {free.map((day) => (
              <i
                key={day}
                className="free"
                style={{ left: `${share(day - first)}%`, width: `${share(1)}%` }}
              />
            ))}
            {today >= first && today < end && (
              <i className="now" style={{ left: `${share(today - first)}%` }} />
            )}
            {children}
            {entries
              .filter((entry) => entry.last >= first && entry.first < end)
              .map((entry) => {
                const from = Math.max(entry.first, first)
                const to = Math.min(entry.last + 1, end)
                return (
                  <PeriodBar
                    key={entry.id}
                    entry={entry}
                    position={{ left: share(from - first), width: share(to - from) }}
                    color={colorOf(entry)}
                    gaps={gapsIn(entry, from, to)}
                    length={length}
                    clash={clashPicture(clashes, entry.id, from, to - 1)}
                    onOpen={onOpen}
                    onMove={onMove}
                  />
                )
              })}
          </div>
        </div>
      ))}
    </div>
  )
}
