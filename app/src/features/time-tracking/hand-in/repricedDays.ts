import { roundMoney } from '@common/money'
import { toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, computeEntryEarnings, findHandedInWeek, isSameDay } from '@/data/time-tracking'

export interface Repriced {
  count: number
  /** What these days paid when they were handed in. */
  before: number
  now: number
}

/** Days of a week that pay otherwise than when they were handed in, though nobody has touched them. */
export function repricedDays(
  sheet: TimesheetProject,
  monday: number,
  entries: readonly (TimeEntry | ComputedEntry)[],
): Repriced | null {
  const days = findHandedInWeek(sheet, toDay(monday))?.days ?? []
  const changed = entries.flatMap((entry) => {
    const day = days.find(({ date }) => date === entry.date)
    const now = computeEntryEarnings(entry, sheet)
    return day && isSameDay(entry, day) && roundMoney(day.earnings) !== now
      ? [{ before: day.earnings, now }]
      : []
  })
  const sum = (field: 'before' | 'now') =>
    roundMoney(changed.reduce((total, { [field]: amount }) => total + amount, 0))
  return changed.length ? { count: changed.length, before: sum('before'), now: sum('now') } : null
}
