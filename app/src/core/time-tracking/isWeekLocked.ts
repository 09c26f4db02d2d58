import { dayNumber, toDay } from '@common/wallTime'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { findHandedInWeek, isWithProduction } from '@/data/time-tracking'
import { weekOf } from '@/shared/utils/calendarDays'
import { getRecord } from '../records'

/** Whether others look at the week of a day, so that it stays as it is until somebody takes it back on purpose. */
export function isWeekLocked(sheetId: string, date: string): boolean {
  const sheet = getRecord(timesheetProjects, sheetId)
  return !!sheet && isWithProduction(findHandedInWeek(sheet, toDay(weekOf(dayNumber(date)))))
}
