import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'

/** What a customer kept for paying early; null where they paid too late, in another currency, or something else. */
export function skontoOf(
  invoice: Invoice,
  { amount, bookingDate, currency }: Pick<BankTransaction, 'amount' | 'bookingDate' | 'currency'>,
): number | null {
  const { skonto, total = 0, invoiceDate, paidAmount } = invoice
  if (!skonto?.percent || !invoiceDate || paidAmount) return null
  if (currency !== (invoice.currency || 'EUR')) return null
  if (dayNumber(bookingDate) > dayNumber(invoiceDate) + skonto.withinDays) return null
  const discount = roundMoney((total * skonto.percent) / 100)
  return Math.abs(amount - (total - discount)) <= 0.01 + 1e-9 ? roundMoney(total - amount) : null
}
