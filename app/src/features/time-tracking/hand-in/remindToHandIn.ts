/*
 * Finds last week's hours that still have to be handed in and sends a reminder for each such
 * timesheet. remindToHandIn picks the timesheets of projects that somebody else shares;
 * openWeeksOf works only on what it is given, so tests need no stored records.
 */
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { getProjectAccess } from '@/core/collab'
import { findProject } from '@/core/projects'
import { getRecords } from '@/core/records'
import { getComputedEntries } from '@/core/time-tracking'
import { notifyTimesheetReminder } from '@/data/notifications/factories'
import type { TimeEntry } from '@/data/records/timeEntries'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { weekNumber, weekOf } from '@/shared/utils/calendarDays'
import { isLocked, reviewOf } from './weekReview'

/** Days after Monday: from then on production asks for the week before. */
const wednesday = 2

interface OpenWeek {
  sheet: TimesheetProject
  /** The Monday of the week, as a day number. */
  monday: number
  hours: number
  isOverdue: boolean
}

/** Last week's hours that nobody has handed in yet. */
export function openWeeksOf(
  sheets: readonly TimesheetProject[],
  entries: readonly (TimeEntry & { netHours?: number })[],
  today: number,
): OpenWeek[] {
  // For Wednesday 11 February 2026 the week begins on the 9th, so this is the 2nd.
  const monday = weekOf(today) - 7
  return sheets.flatMap((sheet) => {
    const ofWeek = entries.filter(
      ({ timesheetProjectId, date }) => timesheetProjectId === sheet.id && weekOf(dayNumber(date)) === monday,
    )
    const hours = roundMoney(ofWeek.reduce((sum, { netHours = 0 }) => sum + netHours, 0))
    const review = reviewOf(sheet, monday, ofWeek)
    // A submitted week is locked, yet days that production lacks bring it back, with the hours of
    // the whole week rather than just the late ones. An approved week stays out even then.
    const isLate = review.status === 'submitted' && review.differing.length > 0
    if (!hours || (isLocked(review) && !isLate)) return []
    // Monday gives 0 and Wednesday 2, so the firmer tone holds from Wednesday to Sunday.
    return [{ sheet, monday, hours, isOverdue: today - weekOf(today) >= wednesday }]
  })
}

/** Reminds of weeks that the owner of a shared project waits for. */
export function remindToHandIn(today: string): void {
  // Deleted or unlinked timesheets get no access and drop out here.
  const sheets = getRecords(timesheetProjects).filter(({ linkedProjectId, deleted }) => {
    const access = !deleted && linkedProjectId ? getProjectAccess(linkedProjectId) : null
    return access?.isShared && !access.isOwner
  })
  if (!sheets.length) return
  for (const { sheet, monday, hours, isOverdue } of openWeeksOf(
    sheets,
    getComputedEntries(),
    dayNumber(today),
  )) {
    const projectId = sheet.linkedProjectId ?? ''
    void notifyTimesheetReminder({
      projectId,
      projectName: findProject(projectId)?.name || sheet.name || '',
      weekLabel: `W${weekNumber(monday)}`,
      totalHours: hours,
      isOverdue,
    })
  }
}
