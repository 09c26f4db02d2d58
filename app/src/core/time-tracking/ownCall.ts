import { callTimeOn, datesOf, ownCallOn, snapshotOf, withEarlyCalls } from '@/data/call-sheets'
import type { Project } from '@/types'
import { readDayPlan } from '../preproduction'
import { ownEntryIn } from './newSheet'

/**
 * When a call sheet calls the person at this device by their own time or that of their department; "" where they come with
 * everybody. `role` is what they do where the crew list doesn't have them.
 */
export function specialCallOn(project: Project, date: string, role = ''): string {
  const sheet = project.callSheets?.find((one) => datesOf(one).includes(date))
  if (!sheet) return ''
  const me = ownEntryIn(project)
  const row = snapshotOf(sheet, date)?.crew?.find(({ id }) => id === me?.id)
  const called = withEarlyCalls(sheet, project, date, readDayPlan())
  return ownCallOn(called, row ?? { id: me?.id ?? '', role: me?.role || role })
}

/** When the person at this device has to be there on a day; "" where nobody has said it. */
export const ownCallTime = (project: Project, date: string): string =>
  specialCallOn(project, date) || callTimeOn(project, date)
