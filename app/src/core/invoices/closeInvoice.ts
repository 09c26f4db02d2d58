import { wallTimeOf } from '@common/wallTime'
import { canTransition, withHistory, withTotals } from '@/data/invoices'
import { invoiceQueueService } from '@/data/invoices/services/invoiceQueue'
import type { RenderedTemplate } from '@/data/pdf-templates'
import { expenses } from '@/data/records/expenses'
import { type InvoicePayload, invoicePapers } from '@/data/records/invoicePapers'
import { type Invoice, invoices, sealedFields } from '@/data/records/invoices'
import { computeHash } from '@/data/sync/rows/computeHash'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { getIssuer } from '../companies'
import {
  addRecord,
  getLoaded,
  getRecord,
  inOneStep,
  loadRecords,
  removeRecord,
  updateRecord,
} from '../records'
import { whenSaved } from '../state'
import { loadOrderOf, reopenOrder } from './reopenOrder'
import { withProjectName } from './withProjectName'

/** Whose clocks a business goes by. Countries other than Germany have several zones: null is that of the device. */
export const businessZone = (): string | null => (getIssuer().countryCode === 'DE' ? 'Europe/Berlin' : null)

/**
 * The day of a business at a moment, for its papers and the year of their numbers: for one in Germany by the clocks there,
 * wherever somebody works.
 */
export const businessDay = (moment: string = nowIso()): string =>
  wallTimeOf(new Date(moment), businessZone()).day

/** The year in which a paper of a moment is numbered. */
export const businessYear = (moment?: string): number => Number(businessDay(moment).slice(0, 4))

const loadBoth = () => Promise.all([loadRecords(invoices), loadRecords(invoicePapers)])

/** Lets an invoice wait for its number, as any device of its owner may ask for it from now on. */
export async function queueForNumber({ id, statusHistory }: Invoice): Promise<void> {
  const queuedAt = statusHistory?.findLast(({ status }) => status === 'pending')?.at ?? nowIso()
  await invoiceQueueService.enqueueInvoice({ tempId: id, year: businessYear(queuedAt), queuedAt })
}

/** Whether both say the same to a customer and to the tax office. */
export const isSameInvoice = (one: Invoice, other: Invoice): boolean =>
  sealedFields.every((field) => isEqual(one[field], other[field]))

/**
 * Freezes a draft with what its paper is made from. `expected` is the draft of which that was made: another device may have
 * changed it since, and then this answers false. Its number is asked for only once all of that is kept on the device:
 * a page that dies in between loses none. Whoever calls this has checked what the law asks for.
 */
export async function closeInvoice(
  id: string,
  sourcePayload: InvoicePayload,
  { renderedTemplateId = null, renderedTemplateSnapshot = null }: RenderedTemplate = {},
  expected?: Invoice,
): Promise<boolean> {
  const contents = renderedTemplateSnapshot ? { sourcePayload, renderedTemplateSnapshot } : sourcePayload
  const [paperHash] = await Promise.all([computeHash(contents), loadBoth()])
  const draft = getRecord(invoices, id)
  if (draft?.status !== 'draft' || (expected && !isSameInvoice(draft, expected))) return false
  const at = nowIso()
  inOneStep(() => {
    const paper = { sourcePayload, renderedTemplateSnapshot, isFrozen: true }
    if (getRecord(invoicePapers, id)) updateRecord(invoicePapers, id, paper)
    else addRecord(invoicePapers, { id, ...paper })
    updateRecord(invoices, id, (invoice): Invoice => {
      const named = withProjectName(invoice)
      const closed: Invoice = { ...withTotals(named), status: 'pending', paperHash, renderedTemplateId }
      return withHistory(closed, { status: 'pending', at, byUid: invoice.ownerUid, channel: 'manual' })
    })
  })
  await whenSaved()
  const pending = getRecord(invoices, id)
  if (pending) await queueForNumber(pending)
  return true
}

/** Makes a draft again of an invoice that waits. Answers false once a request for its number has left a device. */
export async function reopenInvoice(id: string): Promise<boolean> {
  await loadBoth()
  const invoice = getRecord(invoices, id)
  if (!invoice || invoice.numberRequestedAt || !canTransition(invoice.status, 'draft')) return false
  const at = nowIso()
  inOneStep(() => {
    updateRecord(invoicePapers, id, { isFrozen: false })
    updateRecord(invoices, id, (pending): Invoice => {
      // Who finalizes it again is asked again whether something is billed twice.
      const draft: Invoice = { ...pending, status: 'draft', knownTwiceId: null }
      return withHistory(draft, { status: 'draft', at, byUid: pending.ownerUid, channel: 'manual' })
    })
  })
  await invoiceQueueService.removeEntry(id)
  return true
}

const billsExpenses = (id: string): boolean =>
  !!getRecord(invoices, id)?.lineItems?.some(({ kind }) => kind === 'expense')

/** Loads what `removeDraft` changes. */
export async function loadForRemoval(id: string): Promise<void> {
  await loadBoth()
  if (billsExpenses(id)) await loadRecords(expenses)
  await loadOrderOf(id)
}

/**
 * Removes a draft, with what its paper was once made from. Its expenses and its order can be invoiced again. Answers false
 * for all else: that stays.
 */
export function removeDraft(id: string): boolean {
  if (getRecord(invoices, id)?.status !== 'draft') return false
  inOneStep(() => {
    for (const expense of billsExpenses(id) ? getLoaded(expenses) : []) {
      if (expense.linkedInvoiceId === id) updateRecord(expenses, expense.id, { linkedInvoiceId: null })
    }
    reopenOrder(id)
    removeRecord(invoicePapers, id)
    removeRecord(invoices, id)
  })
  return true
}

/** Loads what it takes, and removes a draft. */
export async function deleteDraft(id: string): Promise<boolean> {
  await loadForRemoval(id)
  return removeDraft(id)
}
