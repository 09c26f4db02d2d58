import { roundMoney } from '@common/money'
import type { Expense } from '@/data/records/expenses'
import { isNumber } from '@/shared/utils/plain'

export const isEuro = ({ currencyOriginal = 'EUR' }: Pick<Expense, 'currencyOriginal'>) =>
  currencyOriginal === 'EUR'

/**
 * `fxRate` is the euros that one unit of the original currency is worth. Until somebody has given that of another
 * currency, nobody knows the amounts in euros.
 */
export function computeEurAmounts({
  amountOriginal,
  taxAmountOriginal,
  ...given
}: Pick<Expense, 'amountOriginal' | 'fxRate' | 'taxAmountOriginal' | 'currencyOriginal'>) {
  const fxRate = given.fxRate ?? (isEuro(given) ? 1 : undefined)
  if (fxRate === undefined) return {}
  return {
    ...(isNumber(amountOriginal) && { amountEur: roundMoney(amountOriginal * fxRate) }),
    ...(isNumber(taxAmountOriginal) && { taxAmountEur: roundMoney(taxAmountOriginal * fxRate) }),
  }
}

/** The net amount and the tax within a gross one; nothing where a number is missing. */
export function splitGrossByTaxRate(amountOriginal: unknown, taxRate: unknown) {
  if (!isNumber(amountOriginal) || !isNumber(taxRate)) return {}
  const amountNetOriginal = roundMoney(amountOriginal / (1 + taxRate / 100))
  return { amountNetOriginal, taxAmountOriginal: roundMoney(amountOriginal - amountNetOriginal) }
}
