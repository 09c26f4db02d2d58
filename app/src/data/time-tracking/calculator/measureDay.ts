import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetConditions } from '@/data/records/timesheetProjects'
import { hasTimes, isTravelDay } from '../dayTypes'
import { readFigure } from '../rateRules'
import { breakMinutesOf } from './breaks'
import { passedBreaks, passedMinutes } from './clockChange'
import type { CoveredDay } from './coveredWeek'
import { raiseOvertime } from './overtimeEngine'

/** The hours of one day, before anything is paid for them. */
export interface DayHours {
  gross: number
  net: number
  breakMinutes: number
  /** The hours above the standard day, as far as they count as overtime. */
  overtime: number
  /** The hours after which no surcharge is paid any more, where very long days count as two. */
  beyondCap: number
  /** What this day adds to the hours from which a week's overtime is counted. */
  ofWeek: number
  /** Minutes that the clocks didn't count, as they changed in between. */
  clockMinutes?: number
  /** Where a weekly rate pays all hours up to a limit. */
  cover?: CoveredDay
}

const noHours: DayHours = { gross: 0, net: 0, breakMinutes: 0, overtime: 0, beyondCap: 0, ofWeek: 0 }

export function measureDay(
  entry: TimeEntry,
  conditions: TimesheetConditions,
  agreement: Agreement,
  country?: string,
): DayHours {
  const isTravel = isTravelDay(entry.dayType)
  if (!hasTimes(entry.dayType)) return noHours
  const { span, clockMinutes } = passedMinutes(entry, country)
  if (!span) return noHours
  // Nobody deducts a break from a journey unless somebody noted one.
  const deduction = isTravel ? undefined : conditions.breakDeduction
  const breakMinutes = breakMinutesOf(entry, span, passedBreaks(entry, country), deduction)
  const gross = span / 60
  const net = (span - breakMinutes) / 60
  const changed = clockMinutes && { clockMinutes }
  if (isTravel) return { ...noHours, gross, net, breakMinutes, ...changed }
  const standard = readFigure(agreement.standardDailyHours) || 10
  const cap = Math.max(standard, readFigure(agreement.secondDayAfterHours) || Number.POSITIVE_INFINITY)
  const counted = conditions.roundOvertimeUp ? raiseOvertime(net, standard) : net
  const hasDailyBands = !!agreement.overtimeTiers?.daily?.length
  return {
    ...changed,
    gross,
    net,
    breakMinutes,
    overtime: Math.max(0, Math.min(counted, cap) - standard),
    beyondCap: Math.max(0, net - cap),
    // An hour that its day paid as overtime is not paid so again by the week.
    ofWeek: Math.min(net, hasDailyBands ? standard : cap),
  }
}
