import {
  linksByDocument,
  linksByLine,
  paidByBank,
  statusFromLinks,
  withBankCosts,
  withBankPayments,
} from '@/data/banking'
import type { Changes } from '@/data/changes'
import { openAmountOf } from '@/data/invoices'
import { notifyInvoicePaid, notifyInvoicePartiallyPaid } from '@/data/notifications/factories'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import {
  addRecord,
  getLoaded,
  getRecord,
  inOneStep,
  loadRecords,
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

/**
 * Brings documents and payments in step with the links as they stand. What was paid is added up anew each time, never
 * changed by a difference: two devices may have linked a payment each.
 */
function settle(
  links: readonly Pick<BankTransactionLink, 'transactionId' | 'entityType' | 'entityId'>[],
  step: Step = {},
): void {
  const all = getLoaded(bankTransactionLinks)
  const lineOf = (id: string) => getRecord(bankTransactions, id)
  const ofLines = linksByLine(all)
  const ofDocuments = linksByDocument(all)
  for (const id of new Set(links.map(({ transactionId }) => transactionId))) {
    const line = lineOf(id)
    const status = line && statusFromLinks(line, ofLines.get(id) ?? [])
    if (status && status !== line.status) updateRecord(bankTransactions, id, { status }, step)
  }
  for (const key of new Set(links.map(documentOf))) {
    const [kind, ...rest] = key.split(' ')
    const id = rest.join(' ')
    const own = ofDocuments.get(key) ?? []
    if (kind === 'expense') {
      const paid = paidByBank('expense', own, lineOf)
      updateRecord(expenses, id, (expense): Expense => withBankCosts(expense, paid), step)
    } else {
      const paid = paidByBank('invoice', own, lineOf)
      updateRecord(
        invoices,
        id,
        (invoice): Invoice => withBankPayments(invoice, paid, getLoaded(invoices)),
        step,
      )
    }
  }
}

/** Tells of invoices that these changes have settled. */
function tellOfPaid(changes: Changes): void {
  for (const { key, before, after } of changes) {
    if (key !== invoices.key || !before || !after) continue
    const [was, is] = [before as Invoice, after as Invoice]
    if (was.status === is.status) continue
    const { id: invoiceId, invoiceNumber, customerSnapshot, currency = 'EUR', paidAmount, total } = is
    const facts = {
      ...{ invoiceId, currency, invoiceNumber: invoiceNumber ?? '' },
      customerName: customerSnapshot?.name ?? '',
    }
    if (is.status === 'paid')
      void notifyInvoicePaid({ ...facts, amount: openAmountOf(was, getLoaded(invoices)), source: 'bank' })
    else if (is.status === 'partially_paid')
      void notifyInvoicePartiallyPaid({ ...facts, paidAmount, totalAmount: total })
  }
}

/** One step after which everybody hears which invoices were paid. */
export function toldOfPaid(work: () => void, description?: string): Changes {
  const changes = inOneStep(work, description === undefined ? {} : { description })
  tellOfPaid(changes)
  return changes
}

/** The same pair has the same link on each device. */
const toRecord = (link: NewLink): BankTransactionLink => ({
  ...{ mahnungIndex: null, discountApplied: 0, discountKind: null, linkType: 'manual' },
  ...{ userOverride: link.linkType !== 'auto', matchScore: null, matchReasons: [], linkedAt: nowIso() },
  ...link,
  id: stableId(
    ['link', link.transactionId, link.entityType, link.entityId, link.mahnungIndex ?? ''].join(' '),
  ),
})

/** Says what payments were for. All lists that it touches have to be loaded. */
export function linkPayments(links: readonly NewLink[], description?: string): Changes {
  if (!links.length) return []
  return toldOfPaid(() => {
    for (const link of links) {
      const record = toRecord(link)
      if (getRecord(bankTransactionLinks, record.id))
        updateRecord(bankTransactionLinks, record.id, (): BankTransactionLink => record)
      else addRecord(bankTransactionLinks, record)
    }
    settle(links)
  }, description)
}

export function unlinkPayments(links: readonly BankTransactionLink[], description: string): Changes {
  return inOneStep(
    () => {
      for (const { id } of links) removeRecord(bankTransactionLinks, id)
      settle(links)
    },
    { description },
  )
}

/** Others may have linked payments to the same documents. */
export async function settleReceived(links: readonly BankTransactionLink[]): Promise<void> {
  await Promise.all([
    whenDownloaded(),
    ...[bankTransactions, bankTransactionLinks, invoices, expenses].map((kind) => loadRecords(kind)),
  ])
  inOneStep(() => settle(links, { isAutomatic: true }), { isAutomatic: true })
}
