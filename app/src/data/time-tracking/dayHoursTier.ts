import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

export interface DayHoursTier {
  totalHours: number
  thresholdHours: number
  tier: 'normal' | 'overtime' | 'excessive'
}

/** A longer day is marked in calendars, unless its timesheet names another limit. */
export const usualLongDay = 10

type Logged = Pick<TimeEntry, 'date' | 'timesheetProjectId' | 'netHours'>

function tierOf(entries: readonly Logged[], thresholdHours: number): DayHoursTier {
  const totalHours = roundMoney(
    entries.reduce((sum, { netHours }) => sum + (typeof netHours === 'number' ? netHours : 0), 0),
  )
  const above = totalHours - thresholdHours
  return { totalHours, thresholdHours, tier: above <= 0 ? 'normal' : above <= 2 ? 'overtime' : 'excessive' }
}

/**
 * The hours that were logged on each day, and how long it was. Where several timesheets share a day, their hours are
 * added up, and the lowest of their limits counts.
 */
export function hoursByDay(
  entries: readonly Logged[],
  sheets: readonly Pick<TimesheetProject, 'id' | 'conditions'>[],
): Map<number, DayHoursTier> {
  const limits = new Map(sheets.map(({ id, conditions }) => [id, conditions?.longDayHours]))
  const limitOf = ({ timesheetProjectId }: Logged) => limits.get(timesheetProjectId) || usualLongDay
  const byDay = groupBy(entries, ({ date }) => dayNumber(date))
  return new Map([...byDay].map(([day, ofDay]) => [day, tierOf(ofDay, Math.min(...ofDay.map(limitOf)))]))
}
