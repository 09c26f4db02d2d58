import { defaultRegion, ruledHolidays } from '@common/holidays'
import { officialHolidays, subscribeToOfficialHolidays } from './officialHolidays'

const known = new Map<string, readonly string[]>()

/** The public holidays of a year: by the official list where this device has heard of it, else by the rules. */
export function getRegionHolidays(year: number, region = defaultRegion): readonly string[] {
  const key = `${year} ${region}`
  let holidays = known.get(key)
  if (!holidays) {
    holidays = Object.freeze(officialHolidays(year, region) ?? ruledHolidays(year, region))
    known.set(key, holidays)
  }
  return holidays
}

// A newer list counts from now on, for calendars as for pay.
subscribeToOfficialHolidays(() => known.clear())

/** The region of a country ("DE", "GB") and its state ("DE-BY") as timesheets name them. */
export function holidayRegion(country: string, state?: string | null): string {
  if (country.toUpperCase() === 'GB') return 'uk'
  return (country.toUpperCase() === 'DE' && state ? state : country).toLowerCase()
}

/** The holidays there, so that calendar and pay agree. */
export const buildHolidaySet = (country: string, year: number, state?: string | null): Set<string> =>
  new Set(getRegionHolidays(year, holidayRegion(country, state)))
