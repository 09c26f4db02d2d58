export { calendarRegions, defaultRegion } from './calendarRegions'
export { buildHolidaySet, getRegionHolidays } from './holidayService'
