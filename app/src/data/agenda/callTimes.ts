import { dayNumber, instantAt, readTime } from '@common/wallTime'

/** The moment of a call such as "Call 6:45", by the clocks of the place; null for "TBA". */
export function callTimeToDate(day: string, text: string, timeZone?: string): Date | null {
  const time = readTime(text)
  const date = day.slice(0, 10)
  return time === null || Number.isNaN(dayNumber(date)) ? null : instantAt(date, time, timeZone)
}
