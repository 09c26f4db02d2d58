import { roundMoney } from '@common/money'

interface WeekendRental {
  baseRateDay: number
  rentalDays: number
  weekendDays: number
  /** How many times the day rate a day of a weekend costs. */
  weekendMultiplier?: number
}

/** What a rental costs whose weekends have a price of their own. */
export function calculateWeekendRentalCost({
  baseRateDay,
  rentalDays,
  weekendDays,
  weekendMultiplier: multiplier = 1,
}: WeekendRental) {
  if (!(baseRateDay >= 0)) throw new Error('Invalid base daily rate')
  const weekdayDays = Math.max(0, rentalDays - weekendDays)
  const weekday = weekdayDays * baseRateDay
  const weekend = weekendDays * baseRateDay * multiplier
  return {
    weekdayDays,
    weekendDays,
    multiplier,
    weekdayTotal: roundMoney(weekday),
    weekendTotal: roundMoney(weekend),
    total: roundMoney(weekday + weekend),
  }
}
