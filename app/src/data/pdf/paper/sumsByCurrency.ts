import { formatCurrency } from '@/shared/utils/currency'

/** What a column of amounts comes to, as a text for each currency in it: nobody can add up euros and francs. */
export function sumsByCurrency(
  amounts: readonly { amount: number; currency: string }[],
  locale: string,
): string[] {
  const sums = new Map<string, number>()
  for (const { amount, currency } of amounts) sums.set(currency, (sums.get(currency) ?? 0) + amount)
  return [...sums].map(([currency, sum]) => formatCurrency(sum, currency, { locale }))
}
