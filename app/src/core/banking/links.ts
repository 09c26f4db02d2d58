import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import {
  isSameAmount,
  linksByDocument,
  linksByLine,
  paidByBank,
  restOf,
  shareOut,
  standingLinks,
  statusFromLinks,
  unitsFor,
  withBankCosts,
  withBankPayments,
  withoutExcess,
} from '@/data/banking'
import type { Changes } from '@/data/changes'
import { openAmountOf, openAmountsOf } from '@/data/invoices'
import {
  notifyInvoicePaid,
  notifyInvoicePartiallyPaid,
  notifyPaymentShared,
} from '@/data/notifications/factories'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import {
  addRecord,
  getLoaded,
  getRecord,
  inOneStep,
  isDownloaded,
  isLoaded,
  loadRecords,
  patchRecords,
  removeRecord,
  type Step,
  updateRecord,
  whenDownloaded,
} from '../records'

export type NewLink = Pick<
  BankTransactionLink,
  'transactionId' | 'entityType' | 'entityId' | 'allocatedAmount'
> &
  Partial<BankTransactionLink>

const documentOf = ({ entityType, entityId }: Pick<BankTransactionLink, 'entityType' | 'entityId'>) =>
  `${entityType === 'expense' ? 'expense' : 'invoice'} ${entityId}`

/** Lines that the same step adds afterwards, with their status: adding them last spares copying the ledger. */
export type FreshLines = ReadonlyMap<string, BankTransaction>

/** What has to be added up anew. The payment is '' where somebody entered it by hand. */
export type SettledPair = Pick<BankTransactionLink, 'transactionId' | 'entityType' | 'entityId'>

/**
 * Brings documents and payments in step with the links as they stand. What was paid is added up anew each time, never
 * changed by a difference: two devices may have linked a payment each.
 */
function settle(pairs: readonly SettledPair[], step: Step = {}, fresh?: FreshLines): void {
  // All is read before anything is written: each look at what a step has changed so far takes a while.
  const all = getLoaded(bankTransactionLinks)
  const lineOf = (id: string) => fresh?.get(id) ?? getRecord(bankTransactions, id)
  const lineIds = new Set(pairs.map(({ transactionId }) => transactionId))
  // Where a payment was linked twice, what one document gets depends on the others.
  const links = [...pairs, ...all.filter(({ transactionId }) => lineIds.has(transactionId))]
  const documentIds = new Set(links.map(({ entityId }) => entityId))
  const sources = new Set(all.flatMap((link) => (documentIds.has(link.entityId) ? link.transactionId : [])))
  const concerned = all.filter(
    ({ transactionId }) => lineIds.has(transactionId) || sources.has(transactionId),
  )
  const standing = standingLinks(concerned, getLoaded(expenses))
  const ofLines = linksByLine(standing)
  const ofDocuments = linksByDocument(shareOut(concerned, lineOf, standing))
  const creditNotes = getLoaded(invoices).filter(({ isCreditNote }) => isCreditNote)
  const statuses = new Map<string, Pick<BankTransaction, 'status'>>()
  const paidInvoices = new Map<string, Invoice>()
  const paidExpenses = new Map<string, Expense>()
  for (const id of lineIds) {
    const line = fresh?.has(id) ? undefined : lineOf(id)
    const status = line && statusFromLinks(line, ofLines.get(id) ?? [])
    if (status && status !== line.status) statuses.set(id, { status })
  }
  for (const [name, pairs] of groupBy(links, documentOf)) {
    const { entityType, entityId: id } = pairs[0] as SettledPair
    const kind = entityType === 'expense' ? 'expense' : 'invoice'
    const expense = kind === 'expense' ? getRecord(expenses, id) : undefined
    const invoice = kind === 'invoice' ? getRecord(invoices, id) : undefined
    const document = invoice ?? expense
    if (!document) continue
    // A link that counted may just have been removed: then nothing is paid any more.
    const hasCounted = ({ transactionId }: SettledPair) => {
      const line = lineOf(transactionId)
      return !!line && unitsFor(line, document) !== null
    }
    const paid =
      paidByBank(kind, ofDocuments.get(name) ?? [], lineOf, document) ??
      (pairs.some(hasCounted) && paidByBank(kind, [], lineOf))
    if (!paid) continue
    const settledExpense = expense && withBankCosts(expense, paid)
    const settledInvoice = invoice && withBankPayments(invoice, paid, creditNotes)
    if (settledExpense && settledExpense !== expense) paidExpenses.set(id, settledExpense)
    if (settledInvoice && settledInvoice !== invoice) paidInvoices.set(id, settledInvoice)
  }
  patchRecords(bankTransactions, statuses, step)
  patchRecords(invoices, paidInvoices, step)
  patchRecords(expenses, paidExpenses, step)
}

/** How many paid invoices are told of one by one: after a whole year was imported, nobody reads about each. */
const mostTold = 10

/** Tells of invoices that these changes have settled. */
function tellOfPaid(changes: Changes, isOwn: boolean): void {
  const moved = changes.flatMap(({ key, before, after }) => {
    const was = before as Invoice
    const is = after as Invoice
    return key === invoices.key && before && after && was.status !== is.status ? [[was, is] as const] : []
  })
  if (moved.length > mostTold) return
  for (const [was, is] of moved) {
    const { id: invoiceId, invoiceNumber, customerSnapshot, currency = 'EUR', paidAmount, total } = is
    const facts = {
      invoiceId,
      currency,
      invoiceNumber: invoiceNumber ?? '',
      customerName: customerSnapshot?.name ?? '',
    }
    if (is.status === 'paid') {
      void notifyInvoicePaid(
        { ...facts, amount: openAmountOf(was, getLoaded(invoices)), source: 'bank' },
        { isOwn },
      )
    } else if (is.status === 'partially_paid')
      void notifyInvoicePartiallyPaid({ ...facts, paidAmount, totalAmount: total }, { isOwn })
  }
}

/** Does something in one step, and notes which invoices were paid: as news, unless people link payments themselves. */
export function toldOfPaid(work: () => void, step: Step = {}, { isOwn = false } = {}): Changes {
  const changes = inOneStep(work, step)
  tellOfPaid(changes, isOwn)
  return changes
}

/** Makes a record of a link. The same payment and document have the same link on each device. */
const toRecord = (link: NewLink): BankTransactionLink => ({
  mahnungIndex: null,
  discountApplied: 0,
  discountKind: null,
  linkType: 'manual',
  userOverride: link.linkType !== 'auto',
  matchScore: null,
  matchReasons: [],
  linkedAt: nowIso(),
  ...link,
  id: stableId(
    ['link', link.transactionId, link.entityType, link.entityId, link.mahnungIndex ?? ''].join(' '),
  ),
})

/** All links but those of expenses that were deleted since. */
export const getStandingLinks = (): readonly BankTransactionLink[] =>
  standingLinks(getLoaded(bankTransactionLinks), getLoaded(expenses))

/** Adds to a link the part of the payment that its document has already, and never gives more than there is. */
function withKnownPart(known: BankTransactionLink, link: BankTransactionLink): BankTransactionLink {
  const line = getRecord(bankTransactions, link.transactionId)
  if (!line) return link
  const ofLine = getStandingLinks().filter(({ transactionId }) => transactionId === line.id)
  const added = Math.min(link.allocatedAmount, restOf(line, ofLine))
  return {
    ...link,
    allocatedAmount: roundMoney(known.allocatedAmount + added),
    ...(known.discountApplied && {
      discountApplied: known.discountApplied,
      discountKind: known.discountKind,
    }),
  }
}

/**
 * What a customer had paid too much is left of their payment, and belongs to its invoice once it goes back: that would be
 * open again otherwise. What a credit note has left to pay out was part of the invoice before.
 */
function withOverpaid(link: NewLink, fresh?: FreshLines): readonly NewLink[] {
  const { transactionId, entityType, entityId, allocatedAmount } = link
  const line = fresh?.get(transactionId) ?? getRecord(bankTransactions, transactionId)
  const document = entityType === 'expense' || !line || line.amount > 0 ? null : getRecord(invoices, entityId)
  if (!document) return [link]
  const paidId = document.creditsInvoiceId ?? document.id
  const notes = getLoaded(invoices).filter(({ creditsInvoiceId }) => creditsInvoiceId === paidId)
  const invoice = getRecord(invoices, paidId)
  const open = openAmountsOf(invoice ? [invoice, ...notes] : notes)
  if (notes.some(({ id }) => open.get(id))) return [link]
  const links = getStandingLinks()
  const payment = links.find((each) => {
    const paid = each.entityId === paidId && getRecord(bankTransactions, each.transactionId)
    if (!paid || paid.amount < 0) return false
    const ofPayment = links.filter((other) => other.transactionId === paid.id)
    return isSameAmount(restOf(paid, ofPayment), allocatedAmount)
  })
  return payment ? [{ ...payment, allocatedAmount }, link] : [link]
}

/** Says what payments were for. All lists that it touches have to be loaded. */
export function linkPayments(
  newLinks: readonly NewLink[],
  description?: string,
  fresh?: FreshLines,
): Changes {
  if (!newLinks.length) return []
  return toldOfPaid(
    () => {
      const links = newLinks.flatMap((link) => withOverpaid(link, fresh))
      const records = links.map(toRecord)
      const known = new Set(records.filter(({ id }) => getRecord(bankTransactionLinks, id)))
      for (const record of records) {
        if (known.has(record))
          updateRecord(bankTransactionLinks, record.id, (before) => withKnownPart(before, record))
        else addRecord(bankTransactionLinks, record)
      }
      settle(links, {}, fresh)
    },
    { description },
    { isOwn: !fresh },
  )
}

export function unlinkPayments(links: readonly BankTransactionLink[], description?: string): Changes {
  return inOneStep(
    () => {
      for (const { id } of links) removeRecord(bankTransactionLinks, id)
      settle(links)
    },
    { description },
  )
}

const settledKinds = [bankTransactions, bankTransactionLinks, invoices, expenses] as const

/**
 * Others may have linked payments to the same documents, or edited lines that have a link. `changed` holds such lines,
 * expenses that were deleted, have come back or have another amount, invoices with another exchange rate, and what an
 * undone link was for.
 */
export async function settleReceived(
  links: readonly SettledPair[],
  changed: ReadonlySet<string> = new Set(),
): Promise<void> {
  await Promise.all([whenDownloaded(), ...settledKinds.map((kind) => loadRecords(kind))])
  settleNow(links, changed)
}

/**
 * Opens again at once what payments gave a corrected expense beyond its total, where all that it takes is at hand: whoever
 * finalizes it may close the page. Elsewhere `settleReceived` follows.
 */
export function settleCorrected(expenseId: string): void {
  if (isDownloaded() && settledKinds.every((kind) => isLoaded(kind))) settleNow([], new Set([expenseId]))
}

function settleNow(links: readonly SettledPair[], changed: ReadonlySet<string>): void {
  const concerned = getLoaded(bankTransactionLinks).filter(
    ({ transactionId, entityId }) => changed.has(transactionId) || changed.has(entityId),
  )
  const changes = inOneStep(
    () => {
      for (const id of changed) giveBackExcess(id)
      settle([...links, ...concerned], { isAutomatic: true })
    },
    { isAutomatic: true },
  )
  tellOfShared(changes)
}

/** Tells of invoices whose payment had been linked to another one before, on another device. */
function tellOfShared(changes: Changes): void {
  const all = getLoaded(bankTransactionLinks)
  for (const { key, id, before, after } of changes) {
    const was = before as Invoice | undefined
    const is = after as Invoice | undefined
    if (key !== invoices.key || was?.status !== 'paid' || !is || is.status === 'paid') continue
    const payments = new Set(all.flatMap((link) => (link.entityId === id ? link.transactionId : [])))
    const other = all.find((link) => link.entityId !== id && payments.has(link.transactionId))
    const { invoiceNumber } = (other && getRecord(invoices, other.entityId)) ?? {}
    if (!other) continue
    void notifyPaymentShared({
      invoiceId: id,
      invoiceNumber: is.invoiceNumber ?? '',
      otherNumber: invoiceNumber ?? '',
    })
  }
}

/** What payments gave a corrected expense beyond its total is open again. */
function giveBackExcess(expenseId: string): void {
  const expense = getRecord(expenses, expenseId)
  if (!expense) return
  const links = getLoaded(bankTransactionLinks).filter(({ entityId }) => entityId === expenseId)
  for (const link of withoutExcess(expense, links, (id) => getRecord(bankTransactions, id))) {
    if (link.allocatedAmount) updateRecord(bankTransactionLinks, link.id, link)
    else removeRecord(bankTransactionLinks, link.id)
  }
}
