import { dayNumber, minutesBetween, readTime } from '@common/wallTime'
import { clockChange } from './clockChange'

export interface Rest {
  violation: boolean
  restHours: number | null
}

/** Fewer minutes count as no break. */
export const shortestBreak = 30

/** The rest between two days, as the clocks there showed it. */
export function checkRestPeriod(
  previousWrap: unknown,
  nextCall: unknown,
  previousDate: unknown,
  nextDate: unknown,
  minimumHours = 11,
  previousCall: unknown = null,
  country?: string,
): Rest {
  const unknown = { violation: false, restHours: null }
  const wrap = readTime(previousWrap)
  const call = readTime(nextCall)
  if (wrap === null || call === null || previousDate === nextDate) return unknown
  const previousStart = readTime(previousCall)
  const wrappedNextDay = previousStart !== null && wrap < previousStart
  const wrapped = { day: dayNumber(previousDate) + (wrappedNextDay ? 1 : 0), time: wrap }
  const called = { day: dayNumber(nextDate), time: call }
  const shown = (called.day - wrapped.day) * 1440 + call - wrap
  const rest = (shown > 0 ? shown + clockChange(country, wrapped, called) : shown) / 60
  if (!(rest > 0)) return unknown
  return { violation: rest < minimumHours, restHours: Math.round(rest * 100) / 100 }
}

interface BreakOptions {
  breakStart?: unknown
  /** Whether somebody knows that there was no break. */
  override?: boolean
  /** Minutes of each stretch of work, where the breaks have times. */
  workSegments?: readonly number[]
  segmentRule?: 'all' | 'first'
}

/** Whether a day went on without the break that it needs. */
export function isBreakRequired(
  callTime: unknown,
  breakMinutes: number,
  hoursWorked: number,
  afterHours = 6,
  { breakStart, override, workSegments, segmentRule = 'all' }: BreakOptions = {},
): boolean {
  if (override) return true
  const call = readTime(callTime)
  if (call === null) return false
  const longest = afterHours * 60
  if (workSegments?.length) {
    const checked = segmentRule === 'first' ? workSegments.slice(0, 1) : workSegments
    return checked.some((minutes) => minutes > longest)
  }
  const start = readTime(breakStart)
  if (start !== null && minutesBetween(call, start) > longest) return true
  return hoursWorked > afterHours && breakMinutes < shortestBreak
}
