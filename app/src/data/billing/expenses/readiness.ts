import type { Expense } from '@/data/records/expenses'

/** Of another currency only the person knows the rate that counts; drafts arrive with 1. */
export const needsRate = ({ currencyOriginal = 'EUR', fxRate }: Expense): boolean =>
  currencyOriginal !== 'EUR' && (!fxRate || fxRate === 1)

/** Its total in euros. What is in another currency counts like an invoice: once somebody has given the exchange rate. */
export const costInEuros = ({ amountEur, amountOriginal, currencyOriginal = 'EUR' }: Expense): number =>
  Number(amountEur) || (currencyOriginal === 'EUR' && Number(amountOriginal)) || 0

/** What a draft lacks before it can become final. */
export function missingForFinal(expense: Expense): ('amount' | 'date' | 'rate')[] {
  return [
    ...(expense.amountOriginal ? [] : (['amount'] as const)),
    ...(expense.occurredAt ? [] : (['date'] as const)),
    ...(needsRate(expense) ? (['rate'] as const) : []),
  ]
}
