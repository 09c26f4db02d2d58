import { readTime, timeText } from '@common/wallTime'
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
 * everybody. Whoever only comes after midnight, when the day ends, is called at "24:30". `role` is what they do where the
 * crew list doesn't have them.
 */
export function specialCallOn(project: Project, date: string, role = ''): string {
  const sheet = project.callSheets?.find((one) => datesOf(one).includes(date))
  if (!sheet) return ''
  const me = ownEntryIn(project)
  const row = snapshotOf(sheet, date)?.crew?.find(({ id }) => id === me?.id)
  const called = withEarlyCalls(sheet, project, date, readDayPlan())
  const call = ownCallOn(called, row ?? { id: me?.id ?? '', role: me?.role || role })
  const isNextDay = isAfterMidnight(call, effectiveSchedule(sheet, date))
  return isNextDay ? timeText((readTime(call) ?? 0) + 24 * 60) : call
}

/** When the person at this device has to be there on a day; "" where nobody has said it. */
export const ownCallTime = (project: Project, date: string): string =>
  specialCallOn(project, date) || callTimeOn(project, date)
