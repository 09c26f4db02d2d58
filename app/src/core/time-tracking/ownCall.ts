import {
  callTimeOn,
  datesOf,
  effectiveSchedule,
  isAfterMidnight,
  ownCallOn,
  snapshotOf,
  withEarlyCalls,
} from '@/data/call-sheets'
import type { Project } from '@/types'
import { readDayPlan } from '../preproduction'
import { ownEntryIn } from './ownEntry'

/**
 * When a call sheet calls the person at this device by their own time or that of their department; "" where they come with
 * everybody, and null where they only come after midnight, when the day ends. `role` is what they do where the crew list
 * doesn't have them.
 */
export function specialCallOn(project: Project, date: string, role = ''): string | null {
  const sheet = project.callSheets?.find((one) => datesOf(one).includes(date))
  if (!sheet) return ''
  const me = ownEntryIn(project)
  const row = snapshotOf(sheet, date)?.crew?.find(({ id }) => id === me?.id)
  const called = withEarlyCalls(sheet, project, date, readDayPlan())
  const call = ownCallOn(called, row ?? { id: me?.id ?? '', role: me?.role || role })
  return isAfterMidnight(call, effectiveSchedule(sheet, date)) ? null : call
}

/** When the person at this device has to be there on a day; "" where nobody has said it. */
export function ownCallTime(project: Project, date: string): string {
  const special = specialCallOn(project, date)
  return special === null ? '' : special || callTimeOn(project, date)
}
