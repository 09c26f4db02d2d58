import { roundMoney } from '@common/money'
import { mealsOnDays } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { BillingRecords } from './billedParts'

/**
 * An expense as an invoice can have it. The meals of a trip are billed with the days that hold them; null where nothing
 * else is left of it.
 */
export function restOfTrip(expense: Expense, sheets: BillingRecords['sheets']): Expense | null {
  const { kind, travel, linkedProjectId, linkedTimeEntryId, amountOriginal = 0, amountEur } = expense
  if (kind !== 'travel' || !travel) return expense
  const days = [...sheets].flatMap(([sheet, ofSheet]) =>
    (linkedProjectId && sheet.linkedProjectId === linkedProjectId) ||
    ofSheet.some(({ id }) => id === linkedTimeEntryId)
      ? ofSheet
      : [],
  )
  const meals = mealsOnDays(expense, days)
  if (!meals) return expense
  const less = (amount: number) => Math.max(0, roundMoney(amount - meals))
  if (!less(amountOriginal)) return null
  return {
    ...expense,
    amountOriginal: less(amountOriginal),
    ...(amountEur !== undefined && { amountEur: less(amountEur) }),
  }
}
