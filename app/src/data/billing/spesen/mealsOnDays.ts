import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'

type PerDiemDay = { date: string; perDiem?: unknown }

/**
 * What single days of timesheets hold of a trip's meals, and bill or cost by themselves. A per diem that somebody typed can
 * be lower than the trip's, or belong to a day outside of it.
 */
export function mealsByDay<Day extends PerDiemDay>(
  { travel }: Expense,
  days: readonly Day[],
): { day: Day; amount: number }[] {
  const { details, verpflegungspauschale = 0, mealsReduction = 0 } = travel?.computedBreakdown ?? {}
  // Trips of other programs know only their sums.
  const left = new Map(
    details?.map(({ date, dayAmount }) => [date, dayAmount]) ?? [
      ['', verpflegungspauschale - mealsReduction],
    ],
  )
  return days.map((day) => {
    const place = details ? day.date : ''
    const ofTrip = left.get(place) ?? 0
    const amount = Math.min(ofTrip, Math.max(0, Number(day.perDiem) || 0))
    left.set(place, ofTrip - amount)
    return { day, amount }
  })
}

/** What the days of timesheets hold of a trip's meals together. */
export const mealsOnDays = (trip: Expense, days: readonly PerDiemDay[]): number =>
  roundMoney(mealsByDay(trip, days).reduce((sum, { amount }) => sum + amount, 0))
