/*
 * Derives overtime figures from time entries in two independent ways. The split of a day relies on
 * the surcharge rows already stored with the entry, while the yearly sum ignores them and counts
 * again from times and breaks. The two can therefore differ for the same day.
 */
import { roundMoney } from '@common/money'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { breakMinutesOf } from './calculator/breaks'
import { passedBreaks, passedMinutes } from './calculator/clockChange'
import { hasTimes } from './dayTypes'
import { readFigure } from './rateRules'

/** The hours of a day as submitted timesheets show them: plain, first, second and all further overtime. */
export function splitOvertimeHours(entry: Pick<TimeEntry, 'netHours' | 'surcharges'>) {
  const { dailyOT, weeklyOT } = entry.surcharges ?? {}
  // Weekly rows follow the daily ones: with one daily row, the first weekly row becomes
  // `overtime2`.
  const hours = [...(dailyOT ?? []), ...(weeklyOT ?? [])].map((row) => readFigure(row?.hours) ?? 0)
  const [overtime1 = 0, overtime2 = 0, ...further] = hours.map((value) => roundMoney(value))
  const overtime3 = roundMoney(further.reduce((sum, value) => sum + value, 0))
  const net = readFigure(entry.netHours) ?? 0
  return {
    workHours: roundMoney(Math.max(0, net - overtime1 - overtime2 - overtime3)),
    overtime1,
    overtime2,
    overtime3,
  }
}

/** The overtime of a year as it counts against the most that an agreement allows. */
export function sumYearlyOvertime(
  entries: readonly TimeEntry[],
  { conditions = {}, country }: TimesheetProject,
  agreement: Agreement,
): number {
  if (!agreement.maxOvertimePerYear || !Array.isArray(entries)) return 0
  // A standard day of 0 also falls back to 10.
  const standard = agreement.standardDailyHours || 10
  return (entries as readonly TimeEntry[]).reduce((sum, entry) => {
    if (entry.deleted || !hasTimes(entry.dayType)) return sum
    const { span } = passedMinutes(entry, country)
    const breaks = passedBreaks(entry, country)
    const net = (span - breakMinutesOf(entry, span, breaks, conditions.breakDeduction)) / 60
    // Short days don't offset long ones: with a standard of 10, days of 8 and 12 hours add 2.
    return sum + Math.max(0, net - standard)
  }, 0)
}
