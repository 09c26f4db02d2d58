import { dayNumber, instantAt, readTime, timeText } from '@common/wallTime'
import type { Project } from '@/types'

/** When somebody is called on a day. Some come earlier than the crew. */
export type CallOn = (project: Project, day: string) => string

/** The moment of a call such as "Call 6:45", or "24:30" in the night after, by the clocks of the place; null for "TBA". */
export function callTimeToDate(day: string, text: string, timeZone?: string): Date | null {
  const time = readTime(text, { nextDay: true })
  const date = day.slice(0, 10)
  return time === null || Number.isNaN(dayNumber(date)) ? null : instantAt(date, time, timeZone)
}

/** A call in the night after its day is written past 24 hours. */
export const isInNightAfter = (text: string): boolean => (readTime(text, { nextDay: true }) ?? 0) >= 24 * 60

/** A call as clocks show it: "00:30" for "24:30". */
export const callText = (text: string): string =>
  isInNightAfter(text) ? timeText(readTime(text, { nextDay: true }) ?? 0, { clock: true }) : text
