import { groupBy } from '@common/groupBy'
import { dayNumber, toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import { monthFrom, weekNumber, weekOf } from '@/shared/utils/calendarDays'

export interface WeekGroup<Entry extends TimeEntry = TimeEntry> {
  /** The week's number by ISO 8601. */
  weekNumber: number
  /** The week's Monday and Sunday ("2026-02-09"), also where the month begins or ends between them. */
  weekStart: string
  weekEnd: string
  entries: Entry[]
}

function daysOfMonth<Entry extends TimeEntry>(entries: readonly Entry[], month: string): Entry[] {
  const first = monthFrom(dayNumber(month.slice(0, 10)))
  const last = monthFrom(first, 1) - 1
  return entries.filter(({ date }) => {
    const day = dayNumber(date)
    return day >= first && day <= last
  })
}

/** The weeks in which somebody has worked; of a month, each with those of its days that lie in it. */
export function groupEntriesByIsoWeek<Entry extends TimeEntry>(
  entries: readonly Entry[],
  month?: string,
): WeekGroup<Entry>[] {
  const wanted = month ? daysOfMonth(entries, month) : entries
  return [...groupBy(wanted, ({ date }) => weekOf(dayNumber(date)))]
    .sort(([a], [b]) => a - b)
    .map(([monday, ofWeek]) => ({
      weekNumber: weekNumber(monday),
      weekStart: toDay(monday),
      weekEnd: toDay(monday + 6),
      entries: ofWeek.toSorted((a, b) => a.date.localeCompare(b.date)),
    }))
}
