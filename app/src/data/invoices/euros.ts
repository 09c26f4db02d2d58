import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isIssued } from './statuses'

type Priced = Pick<Invoice, 'currency' | 'fxRate'>

export const isForeign = ({ currency }: Pick<Invoice, 'currency'>): boolean =>
  !!currency && currency !== 'EUR'

/** What one unit of an invoice's currency is worth in euros; null while nobody has said so. */
export const euroRateOf = ({ currency, fxRate }: Priced): number | null => {
  if (isForeign({ currency })) return fxRate && fxRate > 0 ? fxRate : null
  return 1
}

/** An amount of an invoice in euros, for whatever adds up several. Without a rate it is 0: see `lacksRate`. */
export const inEuros = (amount: number, invoice: Priced): number =>
  roundMoney(amount * (euroRateOf(invoice) ?? 0))

/** The same in the money of a budget, which nobody converts: what was billed in another one is 0 there. */
export const amountIn = (currency: string, amount: number, invoice: Priced): number =>
  currency === 'EUR' ? inEuros(amount, invoice) : invoice.currency === currency ? amount : 0

/** No sum in euros holds it before somebody gives its exchange rate: screens with such sums name it. */
export const lacksRate = (invoice: Invoice): boolean =>
  isIssued(invoice) && !invoice.deleted && !!invoice.total && euroRateOf(invoice) === null

/**
 * Whether a payment in euros may miss so much of an amount in another currency and still be all of it: since somebody
 * entered the rate it has moved, and banks keep a little.
 */
export const isRateDifference = (missing: number, amount: number): boolean =>
  Math.abs(missing) <= Math.abs(amount) * 0.05
