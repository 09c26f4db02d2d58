/*
 * Derives new invoices from an existing one: a draft with the same lines, or a cancellation with
 * its amounts turned round. To cancel, whyNotCancellable gives the verdict, buildCancellation
 * makes the counterpart, and asCancelled joins both once there is a number, with the refunds from
 * cashBack. The ids of a cancellation, its lines and its refunds are derived from existing ids, so
 * building it twice yields the same ones, while a duplicate gets random line ids.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { linesAsIssued } from '@common/sales/totals'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { deepClone, nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { deductedIn, withDeductionsMarked } from './downPayments'
import { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
import { withHistory } from './lifecycle'
import { isIssued } from './statuses'

/** The line with the opposite amount. A fixed discount has the sign of what it takes something off. */
function negated(line: InvoiceLineItem): InvoiceLineItem {
  // Subtracting from 0 keeps a price of 0 from turning into -0.
  const unitPrice = 0 - (line.unitPrice ?? 0)
  const discount = Math.abs(line.lineDiscountValue ?? 0)
  // Two pieces at 50 with 10 off make 90. Turned round, -50 times 2 is below 0, so the discount
  // becomes -10, and -100 less -10 is -90. A percentage needs no such turn.
  const isBelow = (line.quantity ?? 0) * unitPrice < 0
  return {
    ...line,
    unitPrice,
    ...(line.lineDiscountType === 'absolute' && { lineDiscountValue: isBelow ? 0 - discount : discount }),
    ...(line.lineNet !== undefined && { lineNet: 0 - line.lineNet }),
  }
}

/** A new draft with the same customer and lines. Dates and numbers are its own. */
export function duplicateInvoiceAsDraft(invoice: Invoice, ownerUid?: string): WholeInvoice {
  // The lines of a cancellation already have the opposite sign; turning them once more gives a
  // draft that bills again.
  const lines = invoice.isStorno ? invoice.lineItems?.map(negated) : invoice.lineItems
  const draft = buildInvoiceRecord({
    ownerUid,
    companyId: invoice.companyId,
    invoicePayload: {
      invoice_date: null,
      due_date: null,
      start_date: null,
      end_date: null,
      tax_treatment: invoice.taxTreatment ?? 'standard',
      ...(invoice.intraCommunityKind && { intra_community_kind: invoice.intraCommunityKind }),
    },
    customerSnapshot: deepClone(invoice.customerSnapshot),
    currency: invoice.currency ?? 'EUR',
    paymentTermsPreset: invoice.paymentTermsPreset ?? 'net14',
    tags: [...(invoice.tags ?? [])],
    notes: invoice.notes ?? null,
    linkedProjectId: invoice.linkedProjectId,
    linkedSubrentalId: invoice.linkedSubrentalId,
    linkedTimesheetId: invoice.linkedTimesheetId,
    linkedSourceNameSnapshot: invoice.linkedSourceNameSnapshot,
  })
  // Totals are computed last, over the lines and discounts set here. Lines are cloned and get new
  // ids and positions from 1, so edits to the draft don't reach the old invoice.
  return withTotals({
    ...draft,
    // Whatever takes off down payments closes their order.
    ...(invoice.chainId && deductedIn(invoice).length > 0 && { chainId: invoice.chainId }),
    lineItems: withDeductionsMarked(lines ?? []).map((line, index) => ({
      ...deepClone(line),
      // Lines are written as somebody would type them: the price may get the other sign.
      ...(invoice.isStorno &&
        line.lineDiscountType === 'absolute' && { lineDiscountValue: Math.abs(line.lineDiscountValue ?? 0) }),
      id: generateId(),
      position: index + 1,
    })),
    globalDiscount: invoice.globalDiscount ?? null,
    skonto: invoice.skonto ?? null,
    customerReference: invoice.customerReference ?? null,
  })
}

/** Why an invoice can't be cancelled; null where it can. */
export function whyNotCancellable(
  invoice: Invoice,
  invoices: readonly Invoice[],
): 'status' | 'credited' | 'deducted' | null {
  const { id, status = 'draft', isStorno, isCreditNote, isAbschlag, chainId } = invoice
  // A missing status counts as draft. Drafts and partly paid invoices are refused here as well.
  if (isStorno || isCreditNote || !['finalized', 'sent', 'overdue', 'paid'].includes(status)) return 'status'
  // Deleted, cancelled and unissued invoices stand in nobody's way.
  const others = invoices.filter((other) => !other.deleted && isIssued(other) && other.status !== 'cancelled')
  if (others.some((other) => other.isCreditNote && other.creditsInvoiceId === id)) return 'credited'
  const isClosing = (other: Invoice) =>
    !other.isStorno && ((other.chainId === chainId && !other.isAbschlag) || deductedIn(other).includes(id))
  // The test for chainId matters: without it, undefined would equal undefined, and an ordinary
  // invoice outside any chain would pass for the one that closes this order.
  return isAbschlag && chainId && others.some(isClosing) ? 'deducted' : null
}

/** Each device that writes the cancellation of an invoice writes the same one. */
export const cancellationIdOf = (invoice: Pick<Invoice, 'id'>): string =>
  stableId(`cancellation of ${invoice.id}`)

/** The invoice that takes another one back, still without its number. */
export function buildCancellation(invoice: Invoice, date: string): Invoice {
  // Also goes into the ids of the lines below, so that two devices build matching lines too.
  const id = cancellationIdOf(invoice)
  const { ownerUid, companyId, customerSnapshot, customerReference, currency, taxTreatment } = invoice
  const { intraCommunityKind, leistungsdatumStart, leistungsdatumEnd, globalDiscount } = invoice
  const { fxRate, linkedProjectId, linkedSubrentalId, linkedTimesheetId, linkedSourceNameSnapshot } = invoice
  // Status, number and timestamps are left to asCancelled. Notes, tags, Skonto and payments of the
  // invoice are not carried over.
  return withTotals({
    id,
    ownerUid,
    companyId,
    customerSnapshot,
    customerReference,
    currency,
    taxTreatment,
    intraCommunityKind,
    leistungsdatumStart,
    leistungsdatumEnd,
    globalDiscount,
    ...(fxRate && { fxRate }),
    linkedProjectId,
    linkedSubrentalId,
    linkedTimesheetId,
    linkedSourceNameSnapshot,
    lineItems: linesAsIssued(invoice).map((line) => ({
      ...negated(line),
      id: stableId(`${id} ${line.id}`),
    })),
    invoiceDate: date,
    isStorno: true,
    cancelsInvoiceId: invoice.id,
  })
}

/** Cash that an invoice brought leaves the tills that took it, on the day of its cancellation. */
export function cashBack(
  { cashPayment, manualPayments = [] }: Invoice,
  { id, invoiceDate = '' }: Pick<Invoice, 'id' | 'invoiceDate'>,
): NonNullable<Invoice['manualPayments']> {
  const taken = [...manualPayments, ...(cashPayment ? [cashPayment] : [])]
  // One refund for each till: 50 and 20 taken by one and 30 by another give -70 and -30. Payments
  // without a till form a group that is dropped below, as is a till whose payments add up to 0.
  return [...groupBy(taken, ({ registerId }) => registerId)].flatMap(([registerId, payments]) => {
    const sum = roundMoney(payments.reduce((all, { amount }) => all + amount, 0))
    const part = { id: stableId(`${id} ${registerId}`), amount: 0 - sum, paidAt: invoiceDate }
    return registerId && sum ? { ...part, paymentMethod: 'cash', registerId } : []
  })
}

/** The cancelled invoice and its cancellation, once that has its number. */
export function asCancelled(
  invoice: Invoice,
  cancellation: Invoice,
  invoiceNumber: string,
): [cancelled: Invoice, cancellation: Invoice] {
  // One timestamp serves both records and both history entries, so they agree to the millisecond.
  const at = nowIso()
  const byUid = invoice.ownerUid
  const cancelled: Invoice = {
    ...invoice,
    status: 'cancelled',
    cancelledByInvoiceId: cancellation.id,
    cancelledAt: at,
  }
  // Needs the id and the date of the cancellation: the first goes into the refund ids, the second
  // becomes the day of payment.
  const refunds = cashBack(invoice, cancellation)
  const finalized: Invoice = {
    ...cancellation,
    status: 'finalized',
    invoiceNumber,
    finalizedAt: at,
    createdAt: at,
    ...(refunds.length && { manualPayments: refunds }),
  }
  const manual = { at, byUid, channel: 'manual' }
  // The notes point crosswise: the cancelled invoice records the number of its cancellation, and
  // the cancellation that of the invoice.
  return [
    withHistory(cancelled, { status: 'cancelled', ...manual, note: invoiceNumber }),
    withHistory(finalized, { status: 'finalized', ...manual, note: invoice.invoiceNumber ?? '' }),
  ]
}
