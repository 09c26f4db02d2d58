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

/** How many hours of a trip of one night each of its days has. */
function hoursOfNight({ startAt, endAt }: Pick<SpesenInput, 'startAt' | 'endAt'>) {
  const midnight = `${dayOf(endAt)}T00:00`
  return { before: hoursBetween(startAt, midnight), after: hoursBetween(midnight, endAt) }
}

/** Which day of a trip of one night has more of its hours. */
export function longerDayOfNight(trip: Pick<SpesenInput, 'startAt' | 'endAt'>): 'first' | 'last' {
  const { before, after } = hoursOfNight(trip)
  return after > before ? 'last' : 'first'
}

/**
 * The day that has the amount of a trip of one night in which nobody slept: the hours of both count together, for the one
 * with more of them. Null where each day pays by itself, or none does.
 */
function dayOfWorkedNight(input: SpesenInput, minHours: number): 'both' | 'first' | 'last' | null {
  const { before, after } = hoursOfNight(input)
  if (before > minHours && after > minHours) return 'both'
  return before + after > minHours ? longerDayOfNight(input) : null
}

/** Whether a trip has one midnight and less than a day, so that people may have worked through. */
export const isOneNight = (startAt: string, endAt: string): boolean =>
  dayNumber(dayOf(endAt)) - dayNumber(dayOf(startAt)) === 1 && hoursBetween(startAt, endAt) < 24

/** On the way home the last place abroad counts, also where somebody stops in Germany before. */
function legOn(legs: SpesenInput['legs'], date: string, isLast: boolean) {
  const reached = legs.filter(({ arrivedAt }) => dayOf(arrivedAt) <= date)
  const leg = reached.at(-1) ?? legs[0]
  if (!isLast || leg?.country !== 'DE' || dayOf(leg.arrivedAt) !== date) return leg
  const before = reached.findLastIndex(({ arrivedAt }) => dayOf(arrivedAt) < date)
  return reached.slice(Math.max(0, before)).findLast(({ country }) => country !== 'DE') ?? leg
}

/** What meals and nights of a trip pay. Throws a range error for a country without rates. */
export function calculateSpesen(input: SpesenInput): SpesenBreakdown {
  const { startAt, endAt, legs, mealsProvided, lodging } = input
  const first = dayNumber(dayOf(startAt))
  const last = dayNumber(dayOf(endAt))
  const details: SpesenDay[] = []
  const isWorkedNight = input.hasWorkedNight === true && isOneNight(startAt, endAt)
  let nights = 0
  for (let number = first; number <= last; number++) {
    const date = toDay(number)
    // Where somebody is at the end of a day decides what it pays; on the way back, where they came from.
    const leg = legOn(legs, date, number === last)
    const country = leg?.country ?? 'DE'
    const year = Number(date.slice(0, 4))
    const cards = { rateCard: germanCardOf(year), foreignRateCard: foreignCardOf(year) }
    const rates = lookupPerDiemRates(country, leg?.city, cards)
    const meals = mealsProvided.find((entry) => entry.date === date) ?? { date, ...noMeals }
    const paid = isWorkedNight ? dayOfWorkedNight(input, rates.minHours) : 'both'
    const isLongEnough =
      first === last
        ? hoursBetween(startAt, endAt) > rates.minHours
        : paid === 'both' || paid === (number === first ? 'first' : 'last')
    const isEdge = number === first || number === last
    const dayType = !isLongEnough
      ? 'sub8h'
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
