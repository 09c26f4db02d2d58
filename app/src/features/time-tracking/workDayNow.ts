import { findDataProjectOf, shootDayNow } from '@/core/data-management'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { findDay } from './dayEdits'

/** For so long after an edit somebody may still be at a day. */
const writingMs = 30 * 60_000

/**
 * The day whose hours are noted now. That of a night shoot goes on after midnight. `shown` stays as long as somebody writes
 * into it: its call may say that another day has begun, and the wrap would be noted there.
 */
export function workDayNow({ id, linkedProjectId }: TimesheetProject, shown = '', now = new Date()): string {
  const { updated_at = '' } = findDay(id, shown) ?? {}
  if (now.getTime() - Date.parse(updated_at) < writingMs) return shown
  return shootDayNow(
    findDataProjectOf(linkedProjectId ?? '') ?? { dashboardProjectId: linkedProjectId },
    now,
    (day) => findDay(id, day)?.callTime,
  )
}
