import { roundMoney } from '@common/money'
import { outstandingOf, paymentsBesideBank } from '@/data/billing'
import { openAmountOf } from '@/data/invoices'
import type { MatchReason } from '@/data/records/bankTransactionLinks'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, Mahnung } from '@/data/records/invoices'

/** A document that a payment may settle. */
export interface MatchCandidate {
  id: string
  number: string
  customerName: string
  total: number
  paidAmount: number
  currency: string
  dueDate: string | null
  customerIban: string | null
  /** Somebody has marked it as paid before the bank line came: only a payment around that day can be the one. */
  paidOn?: string
  /** What was paid of an invoice, and may go back: too many have that amount to go by it. */
  isRefund?: boolean
  /** Of a reminder. */
  invoiceId?: string
  mahnungIndex?: number
}

export interface ScoredCandidate extends MatchCandidate {
  matchScore: number
  matchReasons: MatchReason[]
}

export const openAmount = ({ total, paidAmount }: Pick<MatchCandidate, 'total' | 'paidAmount'>): number =>
  roundMoney(total - paidAmount)

/** An invoice may stand for its rest and for a part of it: the better one counts. */
export function oncePerDocument<T extends { id: string; kind?: string }>(best: readonly T[]): T[] {
  const seen = new Set<string>()
  return best.filter(({ id, kind }) => {
    const key = `${kind} ${id}`
    return !seen.has(key) && seen.add(key)
  })
}

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** Older expenses have other names for the same. */
type AnyExpense = Expense & {
  amount?: number
  vendorName?: string
  vendorIban?: string
  currency?: string
  expenseDate?: string
}

export function expenseToMatchCandidate(expense: AnyExpense): MatchCandidate {
  const { id, receiptNumber, vendor, vendorName, amountEur, amount, paidAmount, eInvoice } = expense
  return {
    id,
    number: receiptNumber || id,
    customerName: vendor || vendorName || '',
    total: isNumber(amountEur) ? amountEur : isNumber(amount) ? amount : 0,
    paidAmount: isNumber(paidAmount) ? paidAmount : 0,
    currency: expense.currency || 'EUR',
    dueDate: expense.occurredAt || expense.expenseDate || null,
    customerIban: expense.vendorIban || eInvoice?.paymentIban || null,
  }
}

/** With what was paid by hand, which `paidAmount` doesn't hold. */
function openExpense(expense: Expense): MatchCandidate {
  const candidate = expenseToMatchCandidate(expense)
  const { status, manualPayments = [], occurredAt = '' } = expense
  if (status === 'paid' || status === 'reimbursed')
    return { ...candidate, paidOn: manualPayments.at(-1)?.date ?? occurredAt }
  return manualPayments.length
    ? { ...candidate, paidAmount: roundMoney(candidate.total - outstandingOf(expense)) }
    : candidate
}

/** Parts of a bill that somebody has noted by hand: the bank may still show each of them. */
const notedParts = (expense: Expense): MatchCandidate[] =>
  paymentsBesideBank(expense)
    .filter(({ method, amount }) => method !== 'cash' && amount !== expense.amountEur)
    .map(({ amount, date }) => ({
      ...expenseToMatchCandidate(expense),
      ...{ total: amount, paidAmount: 0, paidOn: date },
    }))

const isPaidByHand = ({ status, paidAt, paidAmountUpdatedAt, cashPayment }: Invoice) =>
  status === 'paid' && !!paidAt && !paidAmountUpdatedAt && !cashPayment

const openInvoice = (invoice: Invoice, creditNotes: readonly Invoice[] = []): MatchCandidate => {
  const { id, invoiceNumber, customerSnapshot, currency, dueDate, invoiceDate, total = 0, paidAt } = invoice
  const isPaid = invoice.status === 'paid'
  return {
    ...(isPaid && { paidOn: paidAt?.slice(0, 10) ?? '' }),
    id,
    number: invoiceNumber ?? '',
    customerName: customerSnapshot?.name ?? '',
    total,
    paidAmount: isPaid ? 0 : roundMoney(total - openAmountOf(invoice, creditNotes)),
    currency: currency || 'EUR',
    dueDate: dueDate ?? invoiceDate ?? null,
    customerIban: null,
  }
}

/** Parts that somebody has noted by hand: the bank may still show each of them. */
const enteredParts = (invoice: Invoice): MatchCandidate[] =>
  (invoice.manualPayments ?? [])
    .filter(({ paymentMethod }) => paymentMethod !== 'cash')
    .map(({ amount, paidAt }) => ({
      ...openInvoice(invoice),
      ...{ total: amount, paidAmount: 0, paidOn: paidAt.slice(0, 10) },
    }))

const fromReminder = (invoice: MatchCandidate, reminder: Mahnung, index: number): MatchCandidate => ({
  ...invoice,
  id: reminder.id || `${invoice.id}-${index}`,
  total: reminder.totalDemanded ?? invoice.total,
  paidAmount: 0,
  invoiceId: invoice.id,
  mahnungIndex: index,
})

const refundable = (invoice: Invoice): MatchCandidate => ({
  ...openInvoice({ ...invoice, status: 'sent' }),
  ...{ total: 0, paidAmount: invoice.paidAmount ?? 0, isRefund: true },
})

const openInvoiceStatuses: readonly unknown[] = ['finalized', 'sent', 'overdue', 'partially_paid']
const openExpenseStatuses: readonly unknown[] = [
  undefined,
  ...['draft', 'final', 'submitted', 'approved', 'partially_paid', 'paid', 'reimbursed'],
]

export interface OpenDocuments {
  invoices: readonly Invoice[]
  expenses: readonly Expense[]
  /** IBANs that paid for a customer before, by name. */
  knownIbans?: ReadonlyMap<string, string>
}

/** All that money could still be for: first invoices and expenses, then the reminders of these invoices. */
export function openCandidates({ invoices, expenses, knownIbans }: OpenDocuments) {
  const notes = invoices.filter(({ isCreditNote }) => isCreditNote)
  const withIban = (candidate: MatchCandidate): MatchCandidate => ({
    ...candidate,
    customerIban: candidate.customerIban ?? knownIbans?.get(candidate.customerName) ?? null,
  })
  const open = invoices.filter(
    ({ status, deleted, isStorno }) => openInvoiceStatuses.includes(status) && !deleted && !isStorno,
  )
  const ofInvoices = open.map((invoice) => withIban(openInvoice(invoice, notes)))
  const parts = open.flatMap((invoice) => enteredParts(invoice).map(withIban))
  const paidByHand = invoices
    .filter((invoice) => isPaidByHand(invoice) && !invoice.deleted && !invoice.isStorno)
    .map((invoice) => withIban(openInvoice(invoice)))
  const refundables = invoices
    .filter(({ paidAmount = 0, isCreditNote, isStorno }) => paidAmount > 0 && !isCreditNote && !isStorno)
    .map(refundable)
  return {
    invoices: [...ofInvoices, ...parts, ...paidByHand, ...refundables].filter(
      (candidate) => openAmount(candidate) !== 0,
    ),
    expenses: expenses
      .filter(
        ({ status, deleted, autoSource, paymentMethod }) =>
          openExpenseStatuses.includes(status) &&
          !deleted &&
          autoSource !== 'afa' &&
          paymentMethod !== 'cash',
      )
      .flatMap((expense) => [openExpense(expense), ...notedParts(expense)].map(withIban))
      .filter((candidate) => openAmount(candidate) !== 0),
    mahnungen: open.flatMap(({ mahnungen }, place) =>
      (mahnungen ?? []).flatMap((reminder, index) =>
        typeof reminder === 'object' && reminder && !reminder.withdrawn
          ? [fromReminder(ofInvoices[place] as MatchCandidate, reminder, index)]
          : [],
      ),
    ),
  }
}
