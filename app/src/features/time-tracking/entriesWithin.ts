import { dayNumber, toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'

/** The entries from one day to before another. Texts compare faster than thousands of them are read as days. */
export function entriesWithin<T extends TimeEntry>(entries: readonly T[], first: number, next: number): T[] {
  const from = toDay(first)
  const to = toDay(next)
  return entries.filter(({ date }) => date >= from && date < to && !Number.isNaN(dayNumber(date)))
}
