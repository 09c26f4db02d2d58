import { roundMoney } from '@common/money'
import { dayNumber, weekdayOf } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { compareTexts } from '@/shared/utils/compareTexts'
import { isDayOfWork } from '../dayTypes'
import { readFigure } from '../rateRules'
import { collectBreaks, spanMinutes, workSegments } from './breaks'
import { passedBreaks } from './clockChange'
import { checkRestPeriod, isBreakRequired } from './complianceEngine'
import { coverDay, withCover } from './coveredWeek'
import { type DayHours, measureDay } from './measureDay'
import { nightHoursOf } from './nightHours'
import { computeWeeklyOvertime } from './overtimeEngine'
import { pricesOf, rateOn } from './payRates'
import { dailyOvertimeRows, payLinesOf } from './priceDay'
import type { ComputedEntry, PayKind } from './types'

/** Days as "YYYY-MM-DD". */
export type Holidays = Pick<ReadonlySet<string>, 'has'>

export interface WeekOptions {
  holidays?: Holidays
  /** The last day of work before this week: Monday's rest began with its wrap. */
  previous?: TimeEntry | null
}

/** Whether somebody worked on that day, and both of its times stand. */
export const isWorked = ({ dayType, callTime, wrapTime }: TimeEntry): boolean =>
  isDayOfWork(dayType) && spanMinutes(callTime, wrapTime) > 0

/** Whether the day breaks the rule of its breaks. */
function hasMissedBreak(
  entry: TimeEntry,
  { breakMinutes, gross, net }: DayHours,
  { conditions = {}, country }: TimesheetProject,
  agreement: Agreement,
): boolean {
  if (conditions.mealPenalties === false) return false
  const breaks = typeof entry.pauseMinutes === 'number' ? [] : collectBreaks(entry)
  return isBreakRequired(
    entry.callTime,
    breakMinutes,
    net,
    readFigure(agreement.breakRules?.afterHours) ?? 6,
    {
      override: entry.forceMealPenalty === true,
      // Only breaks with times part the day: without them it would be one long stretch.
      ...(breaks.length && {
        workSegments: workSegments(passedBreaks(entry, country), gross * 60),
      }),
      segmentRule: conditions.breakDeduction?.segmentRule,
    },
  )
}

/** The days of one engagement in one week (Monday to Sunday), each with its hours, surcharges and pay. */
export function calculateWeek(
  entries: readonly TimeEntry[],
  project: TimesheetProject,
  agreement: Agreement,
  { holidays, previous = null }: WeekOptions = {},
): ComputedEntry[] {
  const { conditions = {} } = project
  const termsOn = (date: string) => {
    const rate = rateOn(project, date)
    return { rate, prices: pricesOf(rate, agreement, rate.hourlyRateOverride), conditions, agreement }
  }
  const measured = entries
    .toSorted((a, b) => compareTexts(a.date, b.date))
    .map((entry) => ({ entry, hours: measureDay(entry, conditions, agreement, project.country) }))
  const workDays = measured.filter(({ entry, hours }) => isWorked(entry) && hours.net > 0)
  const workedHours = workDays.map(({ hours }) => hours.net)
  const days = measured.map((day) => {
    const cover = coverDay(rateOn(project, day.entry.date), workedHours, workDays.indexOf(day))
    return { ...day, hours: withCover(day.hours, cover) }
  })

  const weekHours = days.reduce((sum, { hours }) => sum + hours.ofWeek, 0)
  const workedDates = new Set<string>()
  let soFar = 0
  let last = previous

  return days.map(({ entry, hours }) => {
    const { net, gross, breakMinutes } = hours
    const terms = termsOn(entry.date)
    const worked = isWorked(entry)
    if (worked) workedDates.add(entry.date)
    const from = soFar
    soFar += hours.ofWeek
    // What rounding adds to a week belongs to its last hours.
    const roundOvertimeUp = conditions.roundOvertimeUp && weekHours - soFar < 1e-6
    const weeklyOvertime = computeWeeklyOvertime(
      hours.ofWeek && soFar,
      agreement,
      terms.rate,
      { ...conditions, roundOvertimeUp },
      // Of a day that a weekly rate covers, only the hours above that count.
      hours.cover ? Math.max(from, soFar - hours.overtime) : from,
    )
    const isHoliday = holidays?.has(entry.date) ?? false
    const { night, nightOvertime } = worked
      ? nightHoursOf(entry, hours, conditions, agreement)
      : { night: 0, nightOvertime: 0 }
    const rest = worked
      ? checkRestPeriod(
          last?.wrapTime,
          entry.callTime,
          last?.date,
          entry.date,
          readFigure(agreement.turnaroundMinHours) || 11,
          last?.callTime,
          project.country,
        )
      : { violation: false, restHours: null }
    if (worked) last = entry
    const hasMealPenalty = worked && hasMissedBreak(entry, hours, project, agreement)
    const payLines = payLinesOf(
      entry,
      {
        hours,
        night,
        nightOvertime,
        isHoliday,
        isSixthDay: worked && workedDates.size >= 6,
        weeklyOvertime,
        hasMealPenalty,
        hasShortRest: rest.violation,
      },
      terms,
    )
    const amountOf = (...kinds: PayKind[]) =>
      roundMoney(payLines.reduce((sum, line) => sum + (kinds.includes(line.kind) ? line.amount : 0), 0))
    const longest = readFigure(agreement.maxDailyHours)
    return {
      ...entry,
      grossHours: gross,
      netHours: net,
      breakMinutes,
      overtimeHours: hours.overtime,
      ...(hours.clockMinutes && { clockMinutes: hours.clockMinutes }),
      surcharges: {
        dailyOT: dailyOvertimeRows(hours, terms),
        weeklyOT: weeklyOvertime,
        night: amountOf('night', 'nightOvertime'),
        saturday: amountOf('saturday'),
        sunday: amountOf('sunday'),
        sixthDay: amountOf('sixthDay'),
        holiday: amountOf('holiday'),
      },
      nightHours: night,
      sundayHours: worked && weekdayOf(dayNumber(entry.date)) === 0 ? net : 0,
      holidayHours: worked && isHoliday ? net : 0,
      totalEarnings: roundMoney(payLines.reduce((sum, { amount }) => sum + amount, 0)),
      payLines,
      hasTurnaroundViolation: rest.violation,
      restHours: rest.restHours,
      hasMealPenalty,
      hasMaxHoursViolation: worked && !!longest && net - longest > 1e-6,
    }
  })
}
