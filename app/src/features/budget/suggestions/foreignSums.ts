import { groupBy } from '@common/groupBy'
import { costIn } from '@/data/billing'
import { amountOf, sumOf } from '@/data/budget'
import type { Expense } from '@/data/records/expenses'
import type { Translate } from '@/i18n'
import { formatCurrency, getUserCurrency } from '@/shared/utils/currency'
import type { RentedRow } from './gearRows'

/** What was agreed or spent in other money than the budget's, which it can't add up. */
export interface ForeignSum {
  amount: number
  currency: string
}

/** What receipts say in other money than the budget's. */
export function foreignSumsOf(bills: readonly Expense[]): ForeignSum[] {
  const own = getUserCurrency()
  return bills
    .filter((bill) => !!bill.amountOriginal && !costIn(own, bill))
    .map(({ amountOriginal, currencyOriginal = 'EUR' }) => ({
      amount: amountOf(amountOriginal),
      currency: currencyOriginal,
    }))
}

/** Sums in other money than the budget's, as in "238.00 € spent". */
export const spentElsewhere = (t: Translate, sums: readonly ForeignSum[]): string =>
  [...groupBy(sums, ({ currency }) => currency)]
    .map(([currency, some]) =>
      t('billing.spentElsewhere', '{price} spent', {
        price: formatCurrency(sumOf(some.map(({ amount }) => amount)), currency),
      }),
    )
    .join(', ')

/** What connections ask in other money than the budget's, as in "600.00 CHF agreed". */
export function agreedElsewhere(t: Translate, rows: readonly RentedRow[], shootingDays: number): string {
  const sums = new Map<string, number>()
  for (const { rate, foreign, days = shootingDays } of rows) {
    if (!foreign || rate !== undefined) continue
    sums.set(foreign.currency, (sums.get(foreign.currency) ?? 0) + foreign.rate * days)
  }
  return [...sums]
    .map(([currency, sum]) =>
      t('billing.rates.foreign', '{price} agreed', { price: formatCurrency(sum, currency) }),
    )
    .join(', ')
}
