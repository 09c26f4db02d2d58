import type { Expense } from '@/data/records/expenses'
import { isNumber } from '@/shared/utils/plain'

/** Whether a person has to give the exchange rate: drafts arrive with 1. */
export const needsRate = ({ currencyOriginal = 'EUR', fxRate }: Expense): boolean =>
  currencyOriginal !== 'EUR' && (!fxRate || fxRate === 1)

/** A cost's total in euros. Another currency counts like in an invoice: once somebody has given the exchange rate. */
export const costInEuros = ({ amountEur, amountOriginal, currencyOriginal = 'EUR' }: Expense): number =>
  Number(amountEur) || (currencyOriginal === 'EUR' && Number(amountOriginal)) || 0

/**
 * A cost's total in the money of budgets, which nobody converts: in francs, a receipt in francs counts as it is, and one
 * in euros not at all.
 */
export const costIn = (currency: string, expense: Expense): number =>
  currency === 'EUR'
    ? costInEuros(expense)
    : (expense.currencyOriginal === currency && Number(expense.amountOriginal)) || 0

/** What an expense cost in the wanted money, or else as its receipt says it: nobody knows the rate. */
export function priceIn(wanted: string, expense: Expense): { amount: number; currency: string } {
  const amount = costIn(wanted, expense)
  if (amount) return { amount, currency: wanted }
  return { amount: expense.amountOriginal ?? 0, currency: expense.currencyOriginal ?? 'EUR' }
}

/** Nobody has said which VAT it has. No VAT is an answer, too; trips and depreciation have none. */
export const lacksVatRate = ({ taxRate, taxLines, taxAmountOriginal, kind, autoSource }: Expense): boolean =>
  !isNumber(taxRate) && !taxLines?.length && !taxAmountOriginal && kind !== 'travel' && autoSource !== 'afa'

interface Books {
  /** A small business gets no VAT back, so nobody has to know how much there was. */
  isSmallBusiness: boolean
}

/** What a draft lacks before it can become final. */
export function missingForFinal(
  expense: Expense,
  { isSmallBusiness }: Books,
): ('amount' | 'date' | 'rate' | 'vat')[] {
  return [
    ...(expense.amountOriginal ? [] : (['amount'] as const)),
    ...(expense.occurredAt ? [] : (['date'] as const)),
    ...(needsRate(expense) ? (['rate'] as const) : []),
    ...(!isSmallBusiness && lacksVatRate(expense) ? (['vat'] as const) : []),
  ]
}
