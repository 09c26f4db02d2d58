import { dayNumber, instantAt, readTime } from '@common/wallTime'
import type { Project } from '@/types'

/** When people have to be there, as the call sheet of a day ("YYYY-MM-DD") says it; empty without one. */
export function getCallSheetCallTime(project: Pick<Project, 'callSheets'>, day: string): string {
  const isOfDay = (date: unknown) => typeof date === 'string' && date.slice(0, 10) === day
  const sheet = project.callSheets?.find(
    ({ date, selectedDates }) => isOfDay(date) || selectedDates?.some(isOfDay),
  )
  return (sheet?.header?.callTime || sheet?.schedule?.crewCall || '').trim()
}

/** The moment of a call such as "Call 6:45", by the clocks of the place; null for "TBA". */
export function callTimeToDate(day: string, text: string, timeZone?: string): Date | null {
  const time = readTime(text)
  const date = day.slice(0, 10)
  return time === null || Number.isNaN(dayNumber(date)) ? null : instantAt(date, time, timeZone)
}
