import { useEffect, useSyncExternalStore } from 'react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  holidayRegion,
  holidaysOfSheet,
  officialHolidaysVersion,
  subscribeToOfficialHolidays,
} from '@/data/time-tracking'

/** The years whose holidays a month shows: its weeks may reach into another one. */
export function yearsAround(date: string): number[] {
  const [year, month] = date.split('-').map(Number)
  if (!year) return []
  if (month === 12) return [year, year + 1]
  return month === 1 ? [year - 1, year] : [year]
}

/** The public holidays where an engagement works. They are there at once; the official lists may add to them. */
export function useHolidaySet(sheet: TimesheetProject, date: string) {
  const { country, conditions } = sheet
  const region = country ? holidayRegion(country, conditions?.holidayState) : ''
  const years = yearsAround(date).join()
  useEffect(() => {
    if (!region || !years) return
    void import('@/data/time-tracking/services/fetchOfficialHolidays').then(({ fetchOfficialHolidays }) => {
      for (const year of years.split(',')) void fetchOfficialHolidays(Number(year), region)
    })
  }, [region, years])
  useSyncExternalStore(subscribeToOfficialHolidays, officialHolidaysVersion)
  return holidaysOfSheet(sheet)
}
