import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import { notedDiscounts, outstandingOf, paymentsBesideBank } from '@/data/billing'
import { lastLetterOf } from '@/data/dunning'
import { euroRateOf, isForeign, isRateDifference, openAmountOf } from '@/data/invoices'
import type { MatchReason } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { isSameAmount } from './criteria'
import { unitsFor } from './settlement'
import { earlyPaymentOf } from './skonto'

/** A document that a payment may settle. */
export interface MatchCandidate {
  id: string
  number: string
  customerName: string
  total: number
  paidAmount: number
  currency: string
  /** What one unit of another currency is worth in euros; null while nobody has said so. */
  euroRate?: number | null
  /** Whether the document stands in euros by that rate, which is never quite that of the payment. */
  isConverted?: boolean
  /** The own currency of a bill: so much of that is worth one euro, and a payment in it meets the bill exactly. */
  original?: { currency: string; perEuro: number }
  /** The payment came in euros, and nobody knows what these are in its currency: no part of them can be linked. */
  lacksRate?: boolean
  dueDate: string | null
  /** What settles it until that day, for those who keep a discount for paying early. */
  early?: { amount: number; until: string }
  customerIban: string | null
  /** Somebody has marked it as paid before the bank line came: only a payment around that day can be the one. */
  paidOn?: string
  /** What was paid of an invoice, and may go back: too many have that amount to go by it. */
  isRefund?: boolean
  /** The invoice that a reminder is for. */
  invoiceId?: string
  mahnungIndex?: number
}

export interface ScoredCandidate extends MatchCandidate {
  matchScore: number
  matchReasons: MatchReason[]
}

export const openAmount = ({ total, paidAmount }: Pick<MatchCandidate, 'total' | 'paidAmount'>): number =>
  roundMoney(total - paidAmount)

/** A document as a payment in another currency than that in which it counts meets it. */
export function asPaidIn(
  { currency }: Pick<BankTransaction, 'currency'>,
  candidate: MatchCandidate,
): MatchCandidate {
  const { euroRate, original, total, paidAmount } = candidate
  const converted = (rate: number): MatchCandidate => ({
    ...candidate,
    currency,
    total: roundMoney(total * rate),
    paidAmount: roundMoney(paidAmount * rate),
  })
  if (original && currency === original.currency) return converted(original.perEuro)
  // Whoever has noted the rate of the day has not paid by that of their card.
  if (original && currency === candidate.currency) return { ...candidate, isConverted: true }
  if (euroRate === undefined || currency !== 'EUR') return candidate
  return euroRate ? { ...converted(euroRate), isConverted: true } : { ...candidate, lacksRate: true }
}

/** Whether this is what a customer pays who keeps a discount: less than what is open, and yet all of it. */
export const isPaidEarly = (
  { amount, bookingDate, currency }: Pick<BankTransaction, 'amount' | 'bookingDate' | 'currency'>,
  { early, currency: own }: MatchCandidate,
): boolean => !!early && currency === own && bookingDate <= early.until && isSameAmount(amount, early.amount)

/** How much of a payment belongs to a document, and what that leaves open of it. */
export function shareOf(candidate: MatchCandidate, payment: number): { share: number; left: number } {
  const open = Math.abs(openAmount(candidate))
  const { original, currency, isConverted } = candidate
  // What was paid before counts in whole cents of euros, so the rest in its own currency is known no better.
  const cent = original?.currency === currency ? original.perEuro / 100 : 0
  // The bank has its own rate, too, for a bill in another currency that was paid in euros.
  const isByRate = isConverted || (!!original && original.currency !== currency)
  const isAll = (missing: number, amount: number) =>
    isByRate ? isRateDifference(missing, amount) : Math.abs(missing) < cent
  if (payment >= open) return { share: isAll(payment - open, open) ? payment : open, left: 0 }
  const left = roundMoney(open - payment)
  return { share: payment, left: isAll(left, candidate.paidAmount + payment) ? 0 : left }
}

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
  const { currencyOriginal: currency = 'EUR' } = expense
  const perEuro = currency === 'EUR' ? null : unitsFor({ currency }, expense)
  return {
    id,
    number: receiptNumber || id,
    customerName: vendor || vendorName || '',
    total: isNumber(amountEur) ? amountEur : isNumber(amount) ? amount : 0,
    paidAmount: isNumber(paidAmount) ? paidAmount : 0,
    currency: expense.currency || 'EUR',
    ...(perEuro && { original: { currency, perEuro } }),
    dueDate: expense.occurredAt || expense.expenseDate || null,
    customerIban: expense.vendorIban || eInvoice?.paymentIban || null,
  }
}

/** An open expense with what was paid by hand, which `paidAmount` doesn't hold. */
function openExpense(expense: Expense): MatchCandidate {
  const candidate = expenseToMatchCandidate(expense)
  const { status, manualPayments = [], occurredAt = '' } = expense
  if (status === 'paid' || status === 'reimbursed') {
    // The bank shows what was paid, without what one kept for paying early.
    const total = roundMoney(candidate.total - notedDiscounts(expense))
    return { ...candidate, total, paidOn: manualPayments.at(-1)?.date ?? occurredAt }
  }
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
      total: amount,
      paidAmount: 0,
      paidOn: date,
    }))

const isPaidByHand = ({ status, paidAt, paidAmountUpdatedAt, cashPayment, paymentMethod }: Invoice) =>
  status === 'paid' && !!paidAt && !paidAmountUpdatedAt && !cashPayment && paymentMethod !== 'cash'

const openInvoice = (invoice: Invoice, creditNotes: readonly Invoice[] = []): MatchCandidate => {
  const { id, invoiceNumber, customerSnapshot, currency, dueDate, invoiceDate, paidAt } = invoice
  const { manualPayments = [] } = invoice
  // The bank shows what came, without what the customer kept for paying early.
  const kept = manualPayments.reduce((sum, { discount = 0 }) => sum + discount, 0)
  const total = roundMoney((invoice.total ?? 0) - kept)
  const isPaid = invoice.status === 'paid'
  const paidAmount = isPaid ? 0 : roundMoney(total - openAmountOf(invoice, creditNotes))
  const early = isPaid ? null : earlyPaymentOf(invoice, invoiceDate ?? '', roundMoney(total - paidAmount))
  return {
    ...(isPaid && { paidOn: paidAt?.slice(0, 10) ?? '' }),
    id,
    number: invoiceNumber ?? '',
    customerName: customerSnapshot?.name ?? '',
    total,
    paidAmount,
    ...(early && {
      early: {
        amount: early.amount,
        until: toDay(dayNumber(invoiceDate) + (invoice.skonto?.withinDays ?? 0)),
      },
    }),
    currency: currency || 'EUR',
    ...(isForeign(invoice) && { euroRate: euroRateOf(invoice) }),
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
      total: amount,
      paidAmount: 0,
      paidOn: paidAt.slice(0, 10),
    }))

const fromReminder = (invoice: MatchCandidate, reminder: Mahnung, index: number): MatchCandidate => ({
  ...invoice,
  id: reminder.id || `${invoice.id}-${index}`,
  total: reminder.totalDemanded ?? invoice.total,
  paidAmount: 0,
  invoiceId: invoice.id,
  mahnungIndex: index,
})

/** The fees of its reminders that a paid invoice has left open: customers also send them by themselves, and later. */
export function openFeesCandidate(invoice: Invoice, fees: number): MatchCandidate {
  const { paidOn: _, ...paid } = openInvoice(invoice)
  const letter = lastLetterOf(invoice) as Mahnung // it has asked for them
  const index = invoice.mahnungen?.indexOf(letter) ?? 0
  return fromReminder(paid, { ...letter, totalDemanded: fees }, index)
}

const refundable = (invoice: Invoice): MatchCandidate => ({
  ...openInvoice({ ...invoice, status: 'sent' }),
  total: 0,
  paidAmount: invoice.paidAmount ?? 0,
  isRefund: true,
})

const openInvoiceStatuses: readonly unknown[] = ['finalized', 'sent', 'overdue', 'partially_paid']
const openExpenseStatuses: readonly unknown[] = [
  undefined,
  'draft',
  'final',
  'submitted',
  'approved',
  'partially_paid',
  'paid',
  'reimbursed',
]

export interface OpenDocuments {
  invoices: readonly Invoice[]
  expenses: readonly Expense[]
  /** IBANs that paid for a customer before, by name. */
  knownIbans?: ReadonlyMap<string, string>
}

const isOpen = ({ status, deleted, isStorno }: Invoice) =>
  openInvoiceStatuses.includes(status) && !deleted && !isStorno

function readInvoice(invoice: Invoice, notes: readonly Invoice[] = []) {
  const { deleted, isStorno, isCreditNote, paidAmount = 0 } = invoice
  const isRefundable = paidAmount > 0 && !isCreditNote && !isStorno
  return {
    open: isOpen(invoice) ? [openInvoice(invoice, notes)] : [],
    parts: isOpen(invoice) ? enteredParts(invoice) : [],
    paidByHand: isPaidByHand(invoice) && !deleted && !isStorno ? [openInvoice(invoice)] : [],
    refunds: isRefundable ? [refundable(invoice)] : [],
  }
}

const readExpense = (expense: Expense): readonly MatchCandidate[] =>
  openExpenseStatuses.includes(expense.status) &&
  !expense.deleted &&
  expense.autoSource !== 'afa' &&
  expense.paymentMethod !== 'cash'
    ? [openExpense(expense), ...notedParts(expense)]
    : []

const ofInvoices = new WeakMap<Invoice, ReturnType<typeof readInvoice>>()
const ofExpenses = new WeakMap<Expense, readonly MatchCandidate[]>()

/** Read once: after a payment only what it has settled is another record. */
function candidatesOfInvoice(invoice: Invoice, notes?: readonly Invoice[]) {
  if (notes) return readInvoice(invoice, notes)
  const found = ofInvoices.get(invoice) ?? readInvoice(invoice)
  ofInvoices.set(invoice, found)
  return found
}

function candidatesOfExpense(expense: Expense) {
  const found = ofExpenses.get(expense) ?? readExpense(expense)
  ofExpenses.set(expense, found)
  return found
}

/** What money could still be for, without the IBANs. */
export function readCandidates({ invoices, expenses }: Pick<OpenDocuments, 'invoices' | 'expenses'>) {
  const notes = groupBy(
    invoices.filter(({ isCreditNote }) => isCreditNote),
    ({ creditsInvoiceId }) => creditsInvoiceId,
  )
  const found = invoices.map((invoice) => candidatesOfInvoice(invoice, notes.get(invoice.id)))
  return {
    invoices: (['open', 'parts', 'paidByHand', 'refunds'] as const).flatMap((part) =>
      found.flatMap((of) => of[part]),
    ),
    expenses: expenses.flatMap(candidatesOfExpense),
  }
}

/** The IBAN from which a customer has paid before says that it is them again. */
export const withIban = (
  candidate: MatchCandidate,
  knownIbans: OpenDocuments['knownIbans'],
): MatchCandidate => {
  const known = candidate.customerIban || candidate.isRefund ? null : knownIbans?.get(candidate.customerName)
  return known ? { ...candidate, customerIban: known } : candidate
}

/** All that money could still be for: first invoices and expenses, then the reminders of these invoices. */
export function openCandidates({ invoices, expenses, knownIbans }: OpenDocuments) {
  const found = readCandidates({ invoices, expenses })
  const isLeft = (candidate: MatchCandidate) => openAmount(candidate) !== 0
  const whole = (candidate: MatchCandidate) => withIban(candidate, knownIbans)
  const open = invoices.filter(isOpen)
  return {
    invoices: found.invoices.filter(isLeft).map(whole),
    expenses: found.expenses.filter(isLeft).map(whole),
    // Open invoices stand first among the candidates, in the same order.
    mahnungen: open.flatMap(({ mahnungen }, place) =>
      (mahnungen ?? []).flatMap((reminder, index) =>
        typeof reminder === 'object' && reminder && !reminder.withdrawn
          ? [fromReminder(whole(found.invoices[place] as MatchCandidate), reminder, index)]
          : [],
      ),
    ),
  }
}
