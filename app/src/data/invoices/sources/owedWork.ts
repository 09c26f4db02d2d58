import { roundMoney } from '@common/money'
import { type ComputedEntry, type HourTerms, minutesOf, type PayLine, payFor } from '@/data/time-tracking'
import { type ChargedRate, hoursOf } from './chargedWork'

/**
 * The hours after those that the customer has bought, and before the timesheet counts any as overtime: the person gets them
 * with the day.
 */
function owedOvertime({ payLines, netHours }: ComputedEntry, terms: HourTerms, price: number): PayLine[] {
  if (terms.percents.dailyTier === undefined) return []
  const overtime = payLines.find(({ kind }) => kind === 'overtime')
  const { hours: paid = 0, from = netHours - paid } = overtime ?? {}
  const start = overtime ? from : netHours - hoursOf(payLines, 'beyondCap')
  const hours = start - terms.hours
  const isLonger = minutesOf(hours) > 0
  return isLonger
    ? [{ kind: 'overtime', hours, price, amount: payFor(hours, price), from: terms.hours, isUnpaid: true }]
    : []
}

/** Surcharges that the quote names and the timesheet doesn't pay. Of Sunday and public holiday only the higher one is owed. */
function owedSurcharges(day: ComputedEntry, { percents }: HourTerms, price: number): PayLine[] {
  const { payLines, sundayHours, holidayHours, nightHours } = day
  const owed = (kind: 'sunday' | 'holiday' | 'night', hours: number): PayLine => {
    const percent = percents[kind] ?? 0
    return { kind, hours, price, percent, amount: payFor(hours, price, percent), isUnpaid: true }
  }
  const isOfDay = ({ kind, amount }: PayLine) =>
    ['saturday', 'sunday', 'sixthDay', 'holiday'].includes(kind) && !!amount && percents[kind] !== 0
  const [highest] = [owed('sunday', sundayHours), owed('holiday', holidayHours)].toSorted(
    (one, other) => other.amount - one.amount,
  )
  const night = owed('night', nightHours - hoursOf(payLines, 'night', 'nightOvertime'))
  return [...(highest && !payLines.some(isOfDay) ? [highest] : []), night].filter(({ amount }) => amount > 0)
}

/**
 * A day with all that its customer owes by the terms of the quote, also where the person isn't paid for it: `isUnpaid`. Only
 * billing knows such lines.
 */
export function withOwedWork(day: ComputedEntry, { terms, paidHour }: ChargedRate): ComputedEntry {
  const isWorked = day.payLines.some(({ kind }) => kind === 'dayRate' || kind === 'hours')
  if (!terms || !paidHour || !isWorked) return day
  const owed = [...owedOvertime(day, terms, paidHour), ...owedSurcharges(day, terms, paidHour)]
  if (!owed.length) return day
  return {
    ...day,
    payLines: [...day.payLines, ...owed],
    totalEarnings: roundMoney(day.totalEarnings + unpaidOf(owed)),
  }
}

/** What these lines have that nobody is paid for. */
export const unpaidOf = (lines: readonly Pick<PayLine, 'amount' | 'isUnpaid'>[]): number =>
  roundMoney(lines.reduce((sum, { amount, isUnpaid }) => sum + (isUnpaid ? amount : 0), 0))
