import { findProject } from '@/core/projects'
import { callTimeOn, datesOf, effectiveSchedule } from '@/data/call-sheets'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

/** When the crew of a timesheet's project is called on a day, as its call sheet says; "" where nobody has said it. */
export function calledTime({ linkedProjectId }: TimesheetProject, date: string): string {
  const project = findProject(linkedProjectId ?? '')
  const sheet = project?.callSheets?.find((one) => datesOf(one).includes(date))
  if (!project || !sheet) return ''
  return effectiveSchedule(sheet, date).crewCall || callTimeOn(project, date)
}
