import { roundMoney } from '@common/money'
import { readFigure } from '../rateRules'
import type { DayHours } from './measureDay'
import type { RateTerms } from './payRates'

const daysOfWeek = 5

/** What a day has of a weekly rate that pays all hours up to a limit. */
export interface CoveredDay {
  pay: number
  /** The hours of this day that the rate pays; those above are overtime. */
  hours: number
}

/**
 * Shares out a weekly rate that covers so many hours. A week with fewer days has its part of the sum and of the hours,
 * and only what lies above is overtime, of the last days. Null where the rate covers nothing.
 */
export function coverDay(
  { amount, type, coversHours, longWeekAmount, longWeekHours }: RateTerms,
  /** The hours that were worked on the days of the week, and which of them is meant. */
  worked: readonly number[],
  index: number,
): CoveredDay | null {
  const covers = type === 'weekly' && readFigure(coversHours)
  const ofDay = worked[index]
  if (!covers || !ofDay) return null
  const part = Math.min(1, worked.length / daysOfWeek)
  const sumUpTo = (end: number) => worked.slice(0, end).reduce((sum, hours) => sum + hours, 0)
  const longer = readFigure(longWeekAmount)
  const isLong = !!longer && sumUpTo(worked.length) - covers * part > 1e-6
  // The rate of a longer week without a limit pays all of its hours: they are not paid twice, as overtime.
  const covered = isLong ? Math.max(covers, readFigure(longWeekHours) || Number.POSITIVE_INFINITY) : covers
  const limit = covered * part
  const week = ((isLong ? longer : readFigure(amount)) ?? 0) * part
  // Cents that don't divide go to single days, so that the week comes to its rate.
  const payUpTo = (days: number) => roundMoney((week * days) / worked.length)
  return {
    pay: roundMoney(payUpTo(index + 1) - payUpTo(index)),
    hours: Math.min(ofDay, Math.max(0, limit - sumUpTo(index))),
  }
}

/** The hours of a day of which a weekly rate covers some. */
export const withCover = (hours: DayHours, cover: CoveredDay | null): DayHours =>
  cover ? { ...hours, overtime: hours.net - cover.hours, beyondCap: 0, cover } : hours
