import type { ScheduledProject } from './calendarExclusions'
import { listShootingDays } from './shootingDays'

/** The shooting day that `today` ("YYYY-MM-DD") is, and how many there are; null on every other day. */
export function findShootDay(
  project: ScheduledProject | null | undefined,
  today: string,
): { day: number; total: number } | null {
  const days = listShootingDays(project)
  const index = days.indexOf(today)
  return index < 0 ? null : { day: index + 1, total: days.length }
}
