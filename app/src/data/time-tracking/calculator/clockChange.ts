import { dayNumber, instantAt, readTime, toDay, weekdayOf } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import { type BreakSegment, breakSegments, spanMinutes } from './breaks'

/** A zone for each country whose holidays are known. All zones of the United States change alike. */
const zones: Readonly<Record<string, string>> = {
  DE: 'Europe/Berlin',
  AT: 'Europe/Vienna',
  CH: 'Europe/Zurich',
  IT: 'Europe/Rome',
  FR: 'Europe/Paris',
  ES: 'Europe/Madrid',
  GB: 'Europe/London',
  US: 'America/New_York',
}

/** Clocks change in the night to a Sunday of these months. Asking for each day of a year would take long. */
const months: readonly number[] = [3, 10, 11]
const mayChangeOn = (day: number) => weekdayOf(day) === 0 && months.includes(Number(toDay(day).slice(5, 7)))

interface Shown {
  /** Days since 1970, and minutes since midnight. */
  day: number
  time: number
}

/**
 * Minutes that passed between two times besides those that the clocks counted: 60 in the night when they go back, -60
 * when they go forward. The country of the timesheet decides, wherever the device is.
 */
export function clockChange(country: string | undefined, from: Shown, to: Shown): number {
  const zone = zones[country ?? '']
  // Nobody counts the hours of a rest that takes longer.
  if (!zone || to.day - from.day > 3) return 0
  const days = Array.from({ length: to.day - from.day + 1 }, (_, index) => from.day + index)
  if (!days.some(mayChangeOn)) return 0
  const start = instantAt(toDay(from.day), from.time, zone)
  const end = instantAt(toDay(to.day), to.time, zone)
  if (!start || !end) return 0
  const shown = (to.day - from.day) * 1440 + to.time - from.time
  return (end.getTime() - start.getTime()) / 60_000 - shown
}

type Times = Pick<TimeEntry, 'date' | 'callTime' | 'wrapTime'>

/** The same from the call until the clocks show so many minutes more. */
function changeAfter({ date, callTime }: Times, country: string | undefined, shown: number): number {
  const day = dayNumber(date)
  const call = readTime(callTime)
  if (!shown || call === null || Number.isNaN(day)) return 0
  const end = call + shown
  return clockChange(country, { day, time: call }, { day: day + Math.floor(end / 1440), time: end % 1440 })
}

/** Minutes from call to wrap as they passed, and how many of them the clocks didn't count. */
export function passedMinutes(
  entry: Times,
  country: string | undefined,
): { span: number; clockMinutes: number } {
  const shown = spanMinutes(entry.callTime, entry.wrapTime)
  const clockMinutes = changeAfter(entry, country, shown)
  return { span: Math.max(0, shown + clockMinutes), clockMinutes }
}

/** The breaks within a day, by the minutes that had passed since the call. */
export function passedBreaks(
  entry: Times & Pick<TimeEntry, 'breaks' | 'breakStart' | 'breakEnd'>,
  country: string | undefined,
): BreakSegment[] {
  const { callTime, wrapTime } = entry
  const segments = breakSegments(entry, callTime, spanMinutes(callTime, wrapTime))
  if (!segments.length || !passedMinutes(entry, country).clockMinutes) return segments
  const changeAt = (shown: number) => changeAfter(entry, country, shown)
  return segments.map(({ startOff, endOff }) => {
    const atEnd = changeAt(endOff)
    // Who was back after the hour that comes twice, and left within it, left the second time.
    const atStart = Math.max(changeAt(startOff), Math.min(changeAt(startOff + 60), atEnd))
    return { startOff: startOff + atStart, endOff: endOff + atEnd }
  })
}
