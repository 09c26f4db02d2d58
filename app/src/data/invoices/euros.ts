import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isIssued } from './statuses'

type Priced = Pick<Invoice, 'currency' | 'fxRate'>

/** What one unit of an invoice's currency is worth in euros; null while nobody has said so. */
export const euroRateOf = ({ currency, fxRate }: Priced): number | null =>
  !currency || currency === 'EUR' ? 1 : fxRate && fxRate > 0 ? fxRate : null

/** An amount of an invoice in euros, for whatever adds up several. Without a rate it is 0: see `lacksRate`. */
export const inEuros = (amount: number, invoice: Priced): number =>
  roundMoney(amount * (euroRateOf(invoice) ?? 0))

/** No sum in euros holds it before somebody gives its exchange rate: screens with such sums name it. */
export const lacksRate = (invoice: Invoice): boolean =>
  isIssued(invoice) && !invoice.deleted && !!invoice.total && euroRateOf(invoice) === null
