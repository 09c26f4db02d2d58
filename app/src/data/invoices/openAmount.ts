import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isIssued } from './statuses'

const amountOf = (value: unknown): number => Number(value) || 0

/** Issued credit notes of an invoice whose money has not been paid out: they make less of what is owed. */
const isOffset = (invoice: Invoice, { isCreditNote, creditsInvoiceId, creditSettlement, ...note }: Invoice) =>
  isCreditNote &&
  creditsInvoiceId === invoice.id &&
  isIssued(note) &&
  !note.deleted &&
  creditSettlement?.kind !== 'refund'

/** What the customer still owes. Payments that were entered by hand leave `paidAmount` at 0. */
export function openAmountOf(invoice: Invoice, invoices: readonly Invoice[] = []): number {
  const { status, isStorno, total, paidAmount } = invoice
  if (status === 'paid' || status === 'cancelled' || isStorno) return 0
  const credited = invoices
    .filter((other) => isOffset(invoice, other))
    .reduce((sum, note) => sum + amountOf(note.total), 0)
  const open = roundMoney(amountOf(total) - amountOf(paidAmount) + credited)
  return amountOf(total) < 0 ? open : Math.max(0, open)
}
