import { dayNumber } from '@common/wallTime'
import { needsRate } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'

type Receipt = Pick<Expense, 'id' | 'currencyOriginal' | 'occurredAt'>

const longestDays = 31

/** The expense in the same currency whose day is nearest: its rate is typed already. None where that is long ago. */
export function nearestRate(
  expenses: readonly Expense[],
  { id, currencyOriginal, occurredAt }: Receipt,
): Expense | undefined {
  const day = dayNumber(occurredAt)
  const distance = (expense: Expense) => Math.abs(dayNumber(expense.occurredAt) - day)
  return expenses
    .filter(
      (expense) => !expense.deleted && expense.id !== id && expense.currencyOriginal === currencyOriginal,
    )
    .filter((expense) => !needsRate(expense) && distance(expense) <= longestDays)
    .sort((a, b) => distance(a) - distance(b))[0]
}
