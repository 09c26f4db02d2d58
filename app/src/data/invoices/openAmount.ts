import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isIssued } from './statuses'

const amountOf = (value: unknown): number => Number(value) || 0

/** What went back to the customer of a credit note, below 0: who had paid a part alone gets less than was credited. */
export function paidOutOf({ creditSettlement, total, paidAmount }: Invoice): number {
  // Without a settlement that somebody has entered, what was paid of it went out by the bank.
  if (!creditSettlement) return amountOf(paidAmount)
  return creditSettlement.kind === 'refund' ? amountOf(paidAmount) || amountOf(total) : 0
}

const isCreditOf = (invoice: Invoice, note: Invoice) =>
  note.isCreditNote && note.creditsInvoiceId === invoice.id && isIssued(note) && !note.deleted

/** What of a credit note was not paid out, below 0: it makes less of what is owed. */
export const setOffBy = (note: Invoice): number => roundMoney(amountOf(note.total) - paidOutOf(note))

/**
 * Whether credit notes have taken back all of an invoice for which there is no money, as its payment belongs to the next one by
 * now. None went back for it then, though somebody had noted so before.
 */
export function isUndone({ status, total, paidAmount }: Invoice, notes: readonly Invoice[]): boolean {
  const isNoted = ({ creditSettlement, cashPayment }: Invoice) => !!creditSettlement && !cashPayment
  return (
    status !== 'paid' &&
    !amountOf(paidAmount) &&
    notes.length > 0 &&
    notes.every(isNoted) &&
    !roundMoney(notes.reduce((sum, note) => sum + amountOf(note.total), amountOf(total)))
  )
}

/** What the customer still owes. Payments that were entered by hand leave `paidAmount` at 0. */
export function openAmountOf(invoice: Invoice, invoices: readonly Invoice[] = []): number {
  const { status, isStorno, subtotal, total, paidAmount } = invoice
  if (status === 'paid' || status === 'cancelled' || isStorno) return 0
  const credits = invoices.filter((other) => isCreditOf(invoice, other))
  if (isUndone(invoice, credits)) return 0
  const notes = credits.filter((note) => setOffBy(note) < 0)
  const sumOf = (field: 'subtotal' | 'total') => notes.reduce((sum, note) => sum + amountOf(note[field]), 0)
  // The VAT of several credit notes is rounded for each: a cent of it may seem to be left of an invoice that is gone.
  const paidOut = notes.reduce((sum, note) => sum + paidOutOf(note), 0)
  if (notes.length && !paidOut && amountOf(subtotal) && !roundMoney(amountOf(subtotal) + sumOf('subtotal')))
    return 0
  const credited = sumOf('total') - paidOut
  const open = roundMoney(amountOf(total) - amountOf(paidAmount) + credited)
  return amountOf(total) < 0 ? open : Math.max(0, open)
}
