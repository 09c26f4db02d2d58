import { minutesBetween, readTime } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetConditions } from '@/data/records/timesheetProjects'

export interface TimedBreak {
  startTime: string
  endTime: string
  durationMinutes: number
}

/** Minutes from one time to another, past midnight where the end is earlier; 0 where one can't be read. */
export function spanMinutes(from: unknown, to: unknown): number {
  const start = readTime(from)
  const end = readTime(to)
  return start === null || end === null ? 0 : minutesBetween(start, end)
}

type Breaks = Pick<TimeEntry, 'breaks' | 'breakStart' | 'breakEnd'>

export function collectBreaks({ breaks, breakStart = '', breakEnd = '' }: Breaks): TimedBreak[] {
  const pairs =
    Array.isArray(breaks) && breaks.length ? breaks : [{ startTime: breakStart, endTime: breakEnd }]
  return pairs
    .map((pair) => ({
      startTime: pair?.startTime,
      endTime: pair?.endTime,
      durationMinutes: spanMinutes(pair?.startTime, pair?.endTime),
    }))
    .filter(({ durationMinutes }) => durationMinutes > 0)
    .sort((a, b) => (readTime(a.startTime) ?? 0) - (readTime(b.startTime) ?? 0))
}

/** Minutes after the call at which a break begins and ends. */
export interface BreakSegment {
  startOff: number
  endOff: number
}

/** The breaks within a day, as far as they lie in it and in the order in which they were taken. */
export function breakSegments(entry: Breaks, call: unknown, span: number): BreakSegment[] {
  return collectBreaks(entry)
    .map(({ startTime, durationMinutes }) => {
      const startOff = spanMinutes(call, startTime)
      return { startOff, endOff: Math.min(span, startOff + durationMinutes) }
    })
    .filter(({ startOff }) => startOff < span)
    .sort((a, b) => a.startOff - b.startOff)
}

/** Minutes of each stretch of work between the breaks. */
export function workSegmentsBetweenBreaks(
  callTime: unknown,
  wrapTime: unknown,
  breaks: readonly TimedBreak[],
): number[] {
  const span = spanMinutes(callTime, wrapTime)
  return workSegments(breakSegments({ breaks: [...breaks] }, callTime, span), span)
}

export function workSegments(breaks: readonly BreakSegment[], span: number): number[] {
  if (span <= 0) return []
  const segments: number[] = []
  let worked = 0
  for (const { startOff, endOff } of breaks) {
    if (startOff > worked) segments.push(startOff - worked)
    worked = Math.max(worked, endOff)
  }
  if (span > worked) segments.push(span - worked)
  return segments
}

/** What new timesheets take off a long day on which nobody noted a break. */
export const usualBreak: NonNullable<TimesheetConditions['breakDeduction']> = {
  enabled: true,
  minutes: 45,
  afterHours: 6,
  segmentRule: 'all',
}

/**
 * The minutes of a day that are no work: typed, else of the timed breaks, else what the engagement deducts. `timed` are the
 * breaks within these minutes.
 */
export function breakMinutesOf(
  entry: Breaks & Pick<TimeEntry, 'pauseMinutes'>,
  span: number,
  timed: readonly BreakSegment[],
  deduction: TimesheetConditions['breakDeduction'],
): number {
  const { pauseMinutes } = entry
  if (typeof pauseMinutes === 'number' && pauseMinutes >= 0) return Math.min(span, pauseMinutes)
  if (collectBreaks(entry).length) {
    let end = 0
    let minutes = 0
    // Breaks that overlap count once.
    for (const { startOff, endOff } of timed) {
      minutes += Math.max(0, endOff - Math.max(end, startOff))
      end = Math.max(end, endOff)
    }
    return minutes
  }
  const { enabled = false, minutes = 45, afterHours = 6 } = deduction ?? {}
  return enabled && span > afterHours * 60 ? Math.min(span, minutes) : 0
}
