import { roundMoney, writeOffMinimum } from '@common/money'
import { monthOf } from '@/data/owned-gear'
import { defaultLife } from './afaItem'

/** "gwg" is written off at once. The line is that of the tax form. */
export const methodOf = (base: number) =>
  base < writeOffMinimum
    ? ({ method: 'gwg', euerLine: '31' } as const)
    : ({ method: 'linear', euerLine: '29' } as const)

/** A value that goes down evenly from a month on, which counts in full. */
export interface Decline {
  value: number
  /** Months since the year 0. */
  start: number
  months: number
}

export const yearOf = (month: number) => Math.floor(month / 12)
/** NaN without a day. */
export const yearOfDay = (day: string | null | undefined): number => (day ? yearOf(monthOf(day)) : Number.NaN)

/** What a year takes. The last one takes the rest, so that no cent is left for a year after it. */
export function computeUnitAfaForYear({ value, start, months }: Decline, year: number): number {
  const passed = year - yearOf(start)
  const last = yearOf(start + Math.ceil(months) - 1) - yearOf(start)
  if (passed < 0 || passed > last) return 0
  const annual = (value / months) * 12
  const first = (annual * (12 - (start % 12))) / 12
  const taken = passed === 0 ? 0 : roundMoney(first) + roundMoney(annual) * (passed - 1)
  const rest = Math.max(0, value - taken)
  return roundMoney(passed === last ? rest : Math.min(passed === 0 ? first : annual, rest))
}

const mostYears = 100

export const monthsOf = (usefulLifeYears: number): number =>
  Math.min(mostYears, usefulLifeYears > 0 ? usefulLifeYears : defaultLife) * 12
