import { roundMoney } from '@common/money'

/**
 * Hours are minutes in fractions, whose last digits say nothing. Counted as the minutes that they are, 35 minutes pay
 * the same by day and by night.
 */
export const minutesOf = (hours: number): number => Math.round(hours * 60)

export const payFor = (hours: number, price: number, percent = 100): number =>
  roundMoney((minutesOf(hours) * price * percent) / 6000)
