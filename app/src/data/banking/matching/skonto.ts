import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'

/**
 * What a customer pays on a day who may keep a discount for paying early; null where it is too late for that. After a
 * credit note they owe less than the `total`.
 */
export function earlyPaymentOf(
  { skonto, total = 0, invoiceDate, paidAmount }: Invoice,
  day: string,
  owed = total,
): { amount: number; discount: number } | null {
  if (!skonto?.percent || !invoiceDate || !day || paidAmount) return null
  if (dayNumber(day) > dayNumber(invoiceDate) + skonto.withinDays) return null
  const discount = roundMoney((owed * skonto.percent) / 100)
  return { discount, amount: roundMoney(owed - discount) }
}

/** What a customer kept for paying early; null where they paid too late, in another currency, or something else. */
export function skontoOf(
  invoice: Invoice,
  { amount, bookingDate, currency }: Pick<BankTransaction, 'amount' | 'bookingDate' | 'currency'>,
  owed = invoice.total ?? 0,
): number | null {
  const early = earlyPaymentOf(invoice, bookingDate, owed)
  if (!early || currency !== (invoice.currency || 'EUR')) return null
  return Math.abs(amount - early.amount) <= 0.01 + 1e-9 ? roundMoney(owed - amount) : null
}
