import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'

/** What a customer pays on a day who may keep a discount for paying early; null where it is too late for that. */
export function earlyPaymentOf(
  { skonto, total = 0, invoiceDate, paidAmount }: Invoice,
  day: string,
): { amount: number; discount: number } | null {
  if (!skonto?.percent || !invoiceDate || !day || paidAmount) return null
  if (dayNumber(day) > dayNumber(invoiceDate) + skonto.withinDays) return null
  const discount = roundMoney((total * skonto.percent) / 100)
  return { discount, amount: roundMoney(total - discount) }
}

/** What a customer kept for paying early; null where they paid too late, in another currency, or something else. */
export function skontoOf(
  invoice: Invoice,
  { amount, bookingDate, currency }: Pick<BankTransaction, 'amount' | 'bookingDate' | 'currency'>,
): number | null {
  const early = earlyPaymentOf(invoice, bookingDate)
  if (!early || currency !== (invoice.currency || 'EUR')) return null
  return Math.abs(amount - early.amount) <= 0.01 + 1e-9 ? roundMoney((invoice.total ?? 0) - amount) : null
}
