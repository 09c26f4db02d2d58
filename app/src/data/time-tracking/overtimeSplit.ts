import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { breakMinutesOf } from './calculator/breaks'
import { passedMinutes } from './calculator/clockChange'
import { hasTimes } from './dayTypes'

/** The overtime of a year as it counts against the most that an agreement allows. */
export function sumYearlyOvertime(
  entries: readonly TimeEntry[],
  { conditions = {}, country }: TimesheetProject,
  agreement: Agreement,
): number {
  if (!agreement.maxOvertimePerYear || !Array.isArray(entries)) return 0
  const standard = agreement.standardDailyHours || 10
  return (entries as readonly TimeEntry[]).reduce((sum, entry) => {
    if (entry.deleted || !hasTimes(entry.dayType)) return sum
    const { span } = passedMinutes(entry, country)
    const net = (span - breakMinutesOf(entry, span, conditions.breakDeduction)) / 60
    return sum + Math.max(0, net - standard)
  }, 0)
}
