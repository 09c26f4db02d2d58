import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'

type PerDiemDay = { date: string; perDiem?: unknown }

const sumOf = (amounts: readonly number[]) => amounts.reduce((sum, amount) => sum + amount, 0)

/**
 * What the days of timesheets hold of a trip's meals, and bill or cost by themselves. A per diem that somebody typed can
 * be lower than the trip's, or belong to a day outside of it.
 */
export function mealsOnDays({ travel }: Expense, days: readonly PerDiemDay[]): number {
  const { details, verpflegungspauschale = 0, mealsReduction = 0 } = travel?.computedBreakdown ?? {}
  const heldOn = (held: readonly PerDiemDay[]) =>
    sumOf(held.map(({ perDiem }) => Math.max(0, Number(perDiem) || 0)))
  // Trips of other programs know only their sums.
  if (!details) return roundMoney(Math.min(verpflegungspauschale - mealsReduction, heldOn(days)))
  return roundMoney(
    sumOf(
      details.map(({ date, dayAmount }) =>
        Math.min(dayAmount, heldOn(days.filter((day) => day.date === date))),
      ),
    ),
  )
}
