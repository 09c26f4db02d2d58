import { roundMoney } from '@common/money'
import { dayNumber, readTime, toDay } from '@common/wallTime'
import { lookupPerDiemRates, type PerDiemRates } from './perDiemRates'
import { foreignCardOf, germanCardOf } from './rateCards'
import type { MealChoice, SpesenBreakdown, SpesenDay, SpesenInput } from './spesenTrip'

const noMeals: MealChoice = { breakfast: false, lunch: false, dinner: false }
const dayOf = (moment: string) => moment.slice(0, 10)
const hoursBetween = (start: string, end: string) =>
  (dayNumber(dayOf(end)) - dayNumber(dayOf(start))) * 24 +
  ((readTime(end.slice(11)) ?? 0) - (readTime(start.slice(11)) ?? 0)) / 60

/** What meals and nights of a trip pay. Throws a range error for a country without rates. */
export function calculateSpesen(input: SpesenInput): SpesenBreakdown {
  const { startAt, endAt, legs, mealsProvided, lodging } = input
  const first = dayNumber(dayOf(startAt))
  const last = dayNumber(dayOf(endAt))
  const details: SpesenDay[] = []
  let nights = 0
  for (let number = first; number <= last; number++) {
    const date = toDay(number)
    // Where somebody is at the end of a day decides what it pays; on the way back, where they came from.
    const leg = legs.findLast(({ arrivedAt }) => dayOf(arrivedAt) <= date) ?? legs[0]
    const country = leg?.country ?? 'DE'
    const year = Number(date.slice(0, 4))
    const cards = { rateCard: germanCardOf(year), foreignRateCard: foreignCardOf(year) }
    const rates = lookupPerDiemRates(country, leg?.city, cards)
    const meals = mealsProvided.find((entry) => entry.date === date) ?? { date, ...noMeals }
    const isLongEnough = first !== last || hoursBetween(startAt, endAt) > rates.minHours
    const isEdge = number === first || number === last
    const dayType =
      first === last
        ? isLongEnough
          ? 'arrival'
          : 'sub8h'
        : number === first
          ? 'arrival'
          : number === last
            ? 'departure'
            : 'full'
    const baseRate = isLongEnough ? (isEdge ? rates.partialDay : rates.fullDay) : 0
    const reduction = Math.min(baseRate, reductionOf(meals, rates))
    if (number < last) nights += rates.perNight
    details.push({
      date,
      dayType,
      country,
      baseRate,
      breakfast: meals.breakfast,
      lunch: meals.lunch,
      dinner: meals.dinner,
      mealsReductionApplied: reduction,
      dayAmount: roundMoney(baseRate - reduction),
    })
  }
  const sum = (field: 'baseRate' | 'mealsReductionApplied') =>
    roundMoney(details.reduce((total, day) => total + day[field], 0))
  const verpflegungspauschale = sum('baseRate')
  const mealsReduction = sum('mealsReductionApplied')
  const uebernachtungspauschale = roundMoney(lodgingOf(lodging, nights))
  return {
    verpflegungspauschale,
    uebernachtungspauschale,
    mealsReduction,
    total: roundMoney(verpflegungspauschale + uebernachtungspauschale - mealsReduction),
    details,
  }
}

/** Meals are taken off the full day, also where only half of it is paid. */
function reductionOf(meals: MealChoice, { fullDay, reductions }: PerDiemRates): number {
  const parts = (['breakfast', 'lunch', 'dinner'] as const).map((meal) =>
    meals[meal] ? reductions[meal] : 0,
  )
  return roundMoney(parts.reduce((sum, part) => sum + part, 0) * fullDay)
}

function lodgingOf(lodging: SpesenInput['lodging'], nights: number): number {
  if (lodging.mode === 'pauschale') return nights
  // A bill that is an expense of its own is paid there.
  return lodging.mode === 'actual' && !lodging.linkedReceiptExpenseId ? lodging.actualAmountEur : 0
}
