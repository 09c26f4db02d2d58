import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { sumYearlyOvertime } from '../overtimeSplit'
import { defaultRateRules, readFigure } from '../rateRules'
import { type ComputedEntry, isComputed } from './types'

/** Days that an engagement has earned, and how many of them were taken. */
export interface DayAccount {
  earned: number
  taken: number
}

export interface TrackingCounters {
  vacation: DayAccount
  /** Null where the agreement knows no such days. */
  azv: DayAccount | null
  rest: DayAccount | null
  /** Hours of overtime in a year against the most that the agreement allows. */
  yearlyOvertime: { hours: number; limit: number } | null
}

/** What an engagement has run up besides its pay. */
export function trackingCounters(
  entries: readonly (TimeEntry | ComputedEntry)[],
  project: TimesheetProject,
  agreement: Agreement | null,
  year: number,
): TrackingCounters {
  const countOf = (type: string) => entries.filter(({ dayType }) => dayType === type).length
  const { shootDaysPerAzvDay, hasCompensatoryRest, maxOvertimePerYear } = agreement ?? {}
  const onFreeDays = entries.filter(
    (entry) => isComputed(entry) && (entry.sundayHours > 0 || entry.holidayHours > 0),
  )
  return {
    vacation: {
      earned: readFigure(project.conditions?.vacationEntitlement) ?? defaultRateRules.vacationEntitlement,
      taken: countOf('VACATION'),
    },
    azv: shootDaysPerAzvDay
      ? { earned: Math.floor(countOf('SHOOT') / shootDaysPerAzvDay), taken: countOf('AZV') }
      : null,
    rest: hasCompensatoryRest ? { earned: onFreeDays.length, taken: countOf('COMPENSATORY') } : null,
    yearlyOvertime:
      agreement && maxOvertimePerYear
        ? {
            hours: sumYearlyOvertime(
              entries.filter(({ date }) => date.startsWith(`${year}-`)),
              project,
              agreement,
            ),
            limit: maxOvertimePerYear,
          }
        : null,
  }
}
