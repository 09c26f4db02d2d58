import { roundMoney } from '@common/money'
import { getComputedEntries } from '@/core/time-tracking'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { countsAsWorkDay, currencyOf, isComputed } from '@/data/time-tracking'

/** What the days of a timesheet come to, as Time Tracking adds them up. */
export function loggedDays(sheet: TimesheetProject) {
  const entries = getComputedEntries().filter(({ timesheetProjectId }) => timesheetProjectId === sheet.id)
  const sum = (figures: readonly (number | undefined)[]) =>
    roundMoney(figures.reduce<number>((total, figure = 0) => total + figure, 0))
  return {
    days: entries.filter(({ dayType }) => countsAsWorkDay(dayType)).length,
    hours: sum(entries.map(({ netHours }) => netHours)),
    overtimeHours: sum(entries.map(({ overtimeHours }) => overtimeHours)),
    earned: sum(entries.map((entry) => (isComputed(entry) ? entry.totalEarnings : 0))),
    currency: currencyOf(sheet),
  }
}
