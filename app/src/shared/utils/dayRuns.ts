import { dayNumber, toDay } from '@common/wallTime'
import { formatDateSpan } from './dates'

/** Days that follow each other, as periods. */
export function runsOf(days: readonly number[]): [first: number, last: number][] {
  const runs: [number, number][] = []
  for (const day of [...new Set(days)].sort((a, b) => a - b)) {
    const run = runs.at(-1)
    if (run && day === run[1] + 1) run[1] = day
    else runs.push([day, day])
  }
  return runs
}

/** "11.1. – 24.1.2027, 2.2.2027", for many days in few words. */
export const formatDays = (days: readonly string[]): string =>
  runsOf(days.map(dayNumber))
    .map(([first, last]) => formatDateSpan(toDay(first), toDay(last)))
    .join(', ')
