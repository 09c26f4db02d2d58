import { roundMoney } from '@common/money'
import { wallTimeOf } from '@common/wallTime'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { Invoice, InvoiceStatus } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { isClosingInvoice } from './downPayments'
import { openAmountOf } from './openAmount'
import { isIssued } from './statuses'

type HistoryEntry = NonNullable<Invoice['statusHistory']>[number]

/** Two devices that finish the same step write one entry. */
export const withHistory = <T extends Invoice>(
  invoice: T,
  entry: Omit<HistoryEntry, 'id'>,
  what: string = entry.at,
): T => ({
  ...invoice,
  statusHistory: [
    ...(invoice.statusHistory ?? []),
    { id: stableId([invoice.id, entry.status, entry.channel, what].join(' ')), ...entry },
  ],
})

export interface Issued {
  invoiceNumber: string
  finalizedAt?: string | undefined
  pdfFileId?: string | null | undefined
}

/** An invoice with its number, which comes from the register alone. */
export function finalizeInvoice(
  invoice: Invoice,
  { invoiceNumber, finalizedAt, pdfFileId }: Issued,
): Invoice {
  const at = nowIso()
  const finalized: Invoice = {
    ...invoice,
    status: 'finalized',
    invoiceNumber,
    finalizedAt: finalizedAt ?? at,
    pdfFileId: pdfFileId ?? invoice.pdfFileId ?? null,
    updatedAt: at,
  }
  const entry = { status: 'finalized' as const, at, byUid: invoice.ownerUid, channel: 'email' }
  const issued = withHistory(finalized, entry, invoiceNumber)
  // Nobody will ever pay a final invoice whose order was paid in advance.
  return isClosingInvoice(invoice) && invoice.total === 0
    ? applyMarkPaid(issued, { paidAt: invoice.invoiceDate ?? at, paymentMethod: 'bank_transfer' })
    : issued
}

/** Only the first mail moves an invoice on. One that is paid, or late, stays so when it is sent again. */
export function applyMarkSent(
  invoice: Invoice,
  sentAt: string,
  mail: Pick<HistoryEntry, 'messageId' | 'recipients'> = {},
): Invoice {
  if (mail.messageId && invoice.statusHistory?.some(({ messageId }) => messageId === mail.messageId))
    return invoice
  const isFirst = invoice.status === 'finalized'
  const status: InvoiceStatus = isFirst ? 'sent' : (invoice.status ?? 'draft')
  return withHistory(
    { ...invoice, status, sentAt, updatedAt: sentAt },
    { status, at: sentAt, byUid: invoice.ownerUid, channel: isFirst ? 'email' : 're-send', ...mail },
    mail.messageId,
  )
}

export interface ManualPayment {
  paidAt: string
  paymentMethod: string
  /** The till that took the cash. */
  registerId?: string | null
  reference?: string | null
  mahnungSettlement?: Invoice['mahnungSettlementOnPayment']
  /** What came in on top for reminders. */
  fees?: number
}

/** Marks an invoice as paid. Where it was paid or credited in part, only the rest enters the till. */
export function applyMarkPaid(
  invoice: Invoice,
  { paidAt, paymentMethod, registerId, reference, mahnungSettlement, fees = 0 }: ManualPayment,
  invoices: readonly Invoice[] = [],
): Invoice {
  const at = nowIso()
  const isCash = paymentMethod === 'cash' && registerId
  const amount = roundMoney(openAmountOf(invoice, invoices) + fees)
  const paid: Invoice = {
    ...invoice,
    status: 'paid',
    paidAt,
    paymentMethod,
    paymentReference: reference ?? null,
    cashPayment: isCash ? { registerId, paidAt, amount } : null,
    paidFees: fees || null,
    mahnungSettlementOnPayment: mahnungSettlement ?? null,
    updatedAt: at,
  }
  return withHistory(paid, { status: 'paid', at, byUid: invoice.ownerUid, channel: 'manual', amount })
}

/** Invoices from other programs have no paper but the one that came with them. */
export const hasPdf = (invoice: Invoice): boolean => !isImportedRecord(invoice) || !!invoice.pdfFileId

/** Issued invoices whose day has passed. Many are handed over on paper, so they need not have been sent. */
export const isPastDue = (invoice: Invoice, today: string): boolean =>
  (invoice.status === 'finalized' || invoice.status === 'sent') &&
  !invoice.isStorno &&
  !invoice.isCreditNote &&
  !invoice.deleted &&
  !isImportedRecord(invoice) &&
  !!invoice.dueDate &&
  invoice.dueDate < today

type Refusal = 'not-a-credit-note' | 'already-settled' | 'not-finalized' | 'invalid-kind'

export class CreditSettlementError extends Error {
  override name = 'CreditSettlementError'
  readonly reason: Refusal
  constructor(reason: Refusal) {
    super(`Cannot settle credit note (${reason})`)
    this.reason = reason
  }
}

interface Settlement {
  /** Paid out, or set off against what the customer owes. */
  kind: 'refund' | 'offset'
  note?: string
  settledAt?: string
  byUid?: string
  /** The till from which it was paid out. */
  registerId?: string
  /** What was paid out, where the rest was set off: the customer had paid only a part of the invoice. */
  amount?: number
}

export function settleCreditNote(
  invoice: Invoice,
  { kind, note, settledAt: at = nowIso(), byUid, registerId, amount }: Settlement,
): Invoice {
  if (invoice.isCreditNote !== true) throw new CreditSettlementError('not-a-credit-note')
  if (invoice.creditSettlement) throw new CreditSettlementError('already-settled')
  if (!isIssued(invoice) || !['finalized', 'sent', 'overdue'].includes(invoice.status ?? ''))
    throw new CreditSettlementError('not-finalized')
  if (kind !== 'refund' && kind !== 'offset') throw new CreditSettlementError('invalid-kind')
  const now = nowIso()
  const paidAt = wallTimeOf(new Date(at), 'Europe/Berlin').day
  const paidAmount = kind === 'refund' && amount ? 0 - amount : (invoice.total ?? 0)
  const settled: Invoice = {
    ...invoice,
    ...(registerId && kind === 'refund' && { cashPayment: { registerId, paidAt, amount: paidAmount } }),
    creditSettlement: { kind, ...(note && { note }), settledAt: at },
    status: 'paid',
    paidAt: at,
    paidAmount,
    updatedAt: now,
  }
  return withHistory(settled, { status: 'paid', at: now, byUid, channel: 'manual' })
}

/** The cash of an invoice. What was set off moved none, also where another device had noted that it was paid back. */
export const cashOf = ({ cashPayment, creditSettlement }: Invoice): Invoice['cashPayment'] =>
  creditSettlement?.kind === 'offset' ? null : cashPayment
