import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Holidays } from './calculator/calculateWeek'
import { buildHolidaySet } from './holidayService'

const regions = new Map<string, Holidays>()

/** The public holidays of the place where an engagement works, of any year. One region is always the same object. */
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
