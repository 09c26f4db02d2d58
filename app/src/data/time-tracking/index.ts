export { buildHolidaySet, getRegionHolidays } from './holidayService'
