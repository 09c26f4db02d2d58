import { dayNumber, instantAt, wallTimeOf } from './wallTime'

/**
 * What clocks of a zone show some minutes after a time: an hour more or less than their sum in the night in which they
 * change. Counted from midnight of the same day.
 */
export function timeAfter(day: string, time: number, minutes: number, timeZone?: string | null): number {
  const start = instantAt(day, time, timeZone)
  if (!start) return time + minutes
  const shown = wallTimeOf(new Date(start.getTime() + Math.round(minutes) * 60_000), timeZone)
  return (dayNumber(shown.day) - dayNumber(day)) * 1440 + shown.time
}
