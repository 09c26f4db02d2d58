/*
 * Builds what a hand-in sends to production: one item per timesheet of the project that has
 * something new for the week. Entries are picked by timesheet and week, and reviewOf compares them
 * with what the server last said, which decides whether the timesheet is left out. The rest gets
 * totals, its days, and the version this device last read, or null where the week was never handed
 * in.
 */
import { dayNumber, toDay } from '@common/wallTime'
import { isOwnMailName, knownOwnName } from '@/core/companies'
import { getRecords } from '@/core/records'
import { getComputedEntries } from '@/core/time-tracking'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import {
  basisOf,
  type ComputedEntry,
  computeEntryEarnings,
  currencyOf,
  extraLinesOf,
  findHandedInWeek,
  isComputed,
  type WeekDay,
} from '@/data/time-tracking'
import type { SheetWeek } from '@/data/time-tracking/services/timeCostSyncService'
import { weekOf } from '@/shared/utils/calendarDays'
import { totalsOf } from '../useTimesheet'
import { reviewOf } from './weekReview'

/**
 * Missing times become empty strings and a missing day type SHOOT. The earnings come from
 * computeEntryEarnings, while the figures keep the entry's own totalEarnings.
 */
function dayForProduction(entry: ComputedEntry, sheet: TimesheetProject): WeekDay {
  const { grossHours, netHours, breakMinutes, overtimeHours, surcharges } = entry
  const { nightHours, sundayHours, holidayHours, totalEarnings, payLines } = entry
  return {
    date: entry.date,
    dayType: entry.dayType || 'SHOOT',
    callTime: entry.callTime ?? '',
    wrapTime: entry.wrapTime ?? '',
    breakMinutes,
    netHours,
    overtimeHours,
    earnings: computeEntryEarnings(entry, sheet),
    basis: basisOf(entry),
    figures: {
      grossHours,
      netHours,
      breakMinutes,
      overtimeHours,
      surcharges,
      nightHours,
      sundayHours,
      holidayHours,
      totalEarnings,
      payLines,
    },
    extras: extraLinesOf(entry, sheet),
  }
}

/** What all timesheets of a project have for a week and production has not, or not like this. */
export function sheetWeeksOf(projectId: string, monday: number): SheetWeek[] {
  const all = getComputedEntries().filter(isComputed)
  return getRecords(timesheetProjects)
    .filter(({ linkedProjectId, deleted }) => linkedProjectId === projectId && !deleted)
    .flatMap((sheet): SheetWeek[] => {
      // The given day number must be that of a Monday, or no entry matches. Dates are ISO strings,
      // so sorting them as text puts them in order of time.
      const entries = all
        .filter(
          ({ timesheetProjectId, date }) =>
            timesheetProjectId === sheet.id && weekOf(dayNumber(date)) === monday,
        )
        .toSorted((a, b) => a.date.localeCompare(b.date))
      const { status, differing } = reviewOf(sheet, monday, entries)
      // An approved week is left out even if days differ here; a submitted one only while none do.
      // Open and returned weeks go on if they have entries.
      const isThere = status === 'approved' || (status === 'submitted' && !differing.length)
      // Of a week whose last day was deleted elsewhere, production still has what it paid.
      if (isThere || (!entries.length && status !== 'submitted')) return []
      const { days, hours, overtime, all: earnings } = totalsOf(entries, sheet)
      const writtenName = sheet.crewMemberName?.trim()
      return [
        {
          timesheetId: sheet.id,
          readVersion: findHandedInWeek(sheet, toDay(monday))?.version ?? null,
          summary: {
            crewName: writtenName && !isOwnMailName(writtenName) ? writtenName : knownOwnName(),
            role: sheet.role ?? '',
            currency: currencyOf(sheet),
            days,
            netHours: hours,
            overtimeHours: overtime,
            earnings,
          },
          entries: entries.map((entry) => dayForProduction(entry, sheet)),
        },
      ]
    })
}
