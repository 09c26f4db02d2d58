import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Holidays } from './calculator/calculateWeek'
import { buildHolidaySet } from './holidayService'
import { subscribeToOfficialHolidays } from './officialHolidays'

const regions = new Map<string, Holidays>()
// What was computed with the old ones is computed anew.
subscribeToOfficialHolidays(() => regions.clear())

/**
 * The public holidays of the place where an engagement works, of any year. One region is the same object until its
 * holidays change.
 */
export function holidaysOfSheet({ country = '', conditions }: TimesheetProject): Holidays {
  const state = conditions?.holidayState
  const region = `${country} ${state}`
  let holidays = regions.get(region)
  if (!holidays) {
    const years = new Map<number, ReadonlySet<string>>()
    holidays = {
      has: (day) => {
        const year = Number(day.slice(0, 4))
        const known = years.get(year) ?? buildHolidaySet(country, year, state)
        years.set(year, known)
        return known.has(day)
      },
    }
    regions.set(region, holidays)
  }
  return holidays
}
