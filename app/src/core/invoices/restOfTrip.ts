import { roundMoney } from '@common/money'
import { mealsByDay, mealsOnDays } from '@/data/billing'
import { expenseToInvoiceLine } from '@/data/invoices'
import type { Expense } from '@/data/records/expenses'
import type { ComputedEntry } from '@/data/time-tracking'
import type { BillingRecords } from './billedParts'

/** The days of timesheets that can hold meals of an expense, if it is a trip. */
function daysOfTrip(
  { kind, travel, linkedProjectId, linkedTimeEntryId }: Expense,
  sheets: BillingRecords['sheets'],
): ComputedEntry[] {
  if (kind !== 'travel' || !travel) return []
  return [...sheets].flatMap(([sheet, ofSheet]) =>
    (linkedProjectId && sheet.linkedProjectId === linkedProjectId) ||
    ofSheet.some(({ id }) => id === linkedTimeEntryId)
      ? ofSheet
      : [],
  )
}

/**
 * An expense as an invoice can have it. The meals of a trip are billed with the days that hold them; null where nothing
 * else is left of it.
 */
export function restOfTrip(expense: Expense, sheets: BillingRecords['sheets']): Expense | null {
  const { amountOriginal = 0, amountEur } = expense
  const meals = mealsOnDays(expense, daysOfTrip(expense, sheets))
  if (!meals) return expense
  const less = (amount: number) => Math.max(0, roundMoney(amount - meals))
  if (!less(amountOriginal)) return null
  return {
    ...expense,
    amountOriginal: less(amountOriginal),
    ...(amountEur !== undefined && { amountEur: less(amountEur) }),
  }
}

/** What an invoice can take of an expense: nothing once the owner of its project has paid it back. */
export const billableExpense = (expense: Expense, sheets: BillingRecords['sheets']): Expense | null =>
  expense.status === 'reimbursed' ? null : restOfTrip(expense, sheets)

/** Meals that an invoice has with their trip, though days hold them, too. */
export interface MealsOfTrip {
  /** What each day holds of the trip, by the keys of things. */
  meals: readonly { key: string; amount: number }[]
  /** How much of them together the invoice has. */
  amount: number
}

/** Older versions billed whole trips, and days may have got their per diems later. */
export function mealsBilledWith(
  trip: Expense,
  billed: number,
  sheets: BillingRecords['sheets'],
): MealsOfTrip | undefined {
  const meals = mealsByDay(trip, daysOfTrip(trip, sheets)).filter(({ amount }) => amount)
  const { lineNet: whole = 0 } = expenseToInvoiceLine(trip)
  const onDays = meals.reduce((sum, { amount }) => sum + amount, 0)
  const twice = Math.min(onDays, roundMoney(billed + onDays - whole))
  return twice > 0
    ? { meals: meals.map(({ day, amount }) => ({ key: `timeEntry:${day.id}`, amount })), amount: twice }
    : undefined
}
