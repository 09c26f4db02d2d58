import { readTime } from '@common/wallTime'
import { findProject } from '@/core/projects'
import { specialCallOn } from '@/core/time-tracking'
import { callTimeOn, datesOf, effectiveSchedule } from '@/data/call-sheets'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

/** When the person of a timesheet is called on a day, as the call sheet of its project says; "" where nobody has said it. */
export function calledTime({ linkedProjectId, role }: TimesheetProject, date: string): string {
  const project = findProject(linkedProjectId ?? '')
  const sheet = project?.callSheets?.find((one) => datesOf(one).includes(date))
  if (!project || !sheet) return ''
  const special = specialCallOn(project, date, role)
  // The hours of a call after midnight belong to the next day.
  if ((readTime(special, { nextDay: true }) ?? 0) >= 24 * 60) return ''
  return special || effectiveSchedule(sheet, date).crewCall || callTimeOn(project, date)
}
