import { readDayPlan } from '@/core/preproduction'
import { findProject } from '@/core/projects'
import { ownEntryIn } from '@/core/time-tracking'
import {
  callTimeOn,
  datesOf,
  effectiveSchedule,
  ownCallOn,
  snapshotOf,
  withEarlyCalls,
} from '@/data/call-sheets'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

/**
 * When the person of a timesheet is called on a day: by the call sheet's own time for them or their department, else with
 * everybody. "" where nobody has said it.
 */
export function calledTime({ linkedProjectId, role = '' }: TimesheetProject, date: string): string {
  const project = findProject(linkedProjectId ?? '')
  const sheet = project?.callSheets?.find((one) => datesOf(one).includes(date))
  if (!project || !sheet) return ''
  const me = ownEntryIn(project)
  const row = snapshotOf(sheet, date)?.crew?.find(({ id }) => id === me?.id)
  const person = row ?? { id: me?.id ?? '', role: me?.role || role }
  const called = withEarlyCalls(sheet, project, date, readDayPlan())
  return ownCallOn(called, person) || effectiveSchedule(sheet, date).crewCall || callTimeOn(project, date)
}
