import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { Invoice } from '@/data/records/invoices'
import { openAmountOf, setOffBy } from './openAmount'
import { isSetOff } from './setOff'
import { isIssued } from './statuses'

/** What customers still owe, by invoice; for lists, where each would look through all others for its credit notes. */
export function openAmountsOf(invoices: readonly Invoice[]): ReadonlyMap<string, number> {
  const notes = groupBy(
    invoices.filter(({ isCreditNote }) => isCreditNote),
    ({ creditsInvoiceId }) => creditsInvoiceId,
  )
  const open = new Map(
    invoices.flatMap((invoice) =>
      isIssued(invoice) ? [[invoice.id, openAmountOf(invoice, notes.get(invoice.id))]] : [],
    ),
  )
  // Credit notes make less of an invoice first. Only what was paid beyond the rest is left to be paid out.
  for (const invoice of invoices) {
    const { id, status, total = 0, paidAt, paidAmount = 0 } = invoice
    const isBefore = (note: Invoice) => status !== 'paid' || (!!paidAt && isSetOff(note, invoice))
    // The latest comes first: whoever has paid after a credit note has made use of that one.
    const before = (notes.get(id) ?? [])
      .filter((note) => open.has(note.id) && isBefore(note))
      .toSorted((one, other) => (other.finalizedAt ?? '').localeCompare(one.finalizedAt ?? ''))
    // Those that somebody has settled already count as well.
    const credited = before.reduce((sum, note) => sum + setOffBy(note), 0)
    let tooMuch = Math.max(0, paidAmount && roundMoney(paidAmount - total - credited))
    for (const note of before) {
      const part = Math.min(tooMuch, -(open.get(note.id) ?? 0))
      tooMuch = roundMoney(tooMuch - part)
      open.set(note.id, 0 - part)
    }
  }
  return open
}

/** Whether nobody owes anything of an issued invoice any more, as credit notes have taken back what was not paid. */
export const isSettledByCredit = (
  { status, isCreditNote, isStorno, total = 0 }: Invoice,
  open: number | undefined,
): boolean =>
  open === 0 &&
  total > 0 &&
  !isCreditNote &&
  !isStorno &&
  isIssued({ status }) &&
  status !== 'paid' &&
  status !== 'cancelled'

/** 0 while it is in time, and for what nobody has to pay. */
export function daysLate(invoice: Invoice, open: number, today: string): number {
  const { dueDate, isCreditNote, isStorno } = invoice
  if (open <= 0 || !dueDate || isCreditNote || isStorno || isImportedRecord(invoice) || !isIssued(invoice))
    return 0
  return Math.max(0, dayNumber(today) - dayNumber(dueDate)) || 0
}

/** What counts as overdue, in every sum and list. Imported ones are so by their status alone: nobody reminds of them here. */
export const isLate = (invoice: Invoice, open: number, today: string): boolean =>
  open > 0 && (invoice.status === 'overdue' || daysLate(invoice, open, today) > 0)
