import { dayNumber, instantAt, readTime } from '@common/wallTime'
import type { Project } from '@/types'

/** When somebody is called on a day. Some come earlier than the crew. */
export type CallOn = (project: Project, day: string) => string

/** The moment of a call such as "Call 6:45", or "24:30" in the night after, by the clocks of the place; null for "TBA". */
export function callTimeToDate(day: string, text: string, timeZone?: string): Date | null {
  const time = readTime(text, { nextDay: true })
  const date = day.slice(0, 10)
  return time === null || Number.isNaN(dayNumber(date)) ? null : instantAt(date, time, timeZone)
}
