/*
 * Builds the full record of a new invoice from the fields a caller gives and the payload its
 * document is made from. The payload is normalised first, then dates, currency and lines are read
 * from the result. The sums come last, computed over the finished record, so the stored totals
 * agree with its lines from the start.
 */
import { computeTotals } from '@common/sales/totals'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice, InvoiceLineItem, TaxTreatment } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { normalizePayloadIntraCommunityKind, resolveIntraCommunityKind } from './intraCommunityKind'

/** An invoice with what its paper is made from. They are stored apart: see `invoicePapers`. */
export interface WholeInvoice extends Invoice {
  sourcePayload?: InvoicePayload
}

/** The invoice with the figures that its lines give. */
export function withTotals<T extends Invoice>(invoice: T): T {
  const { subtotal, taxAmount, total } = computeTotals(invoice)
  return { ...invoice, subtotal, taxAmount, total }
}

type Given = Pick<
  Invoice,
  | 'status'
  | 'ownerUid'
  | 'companyId'
  | 'invoiceNumber'
  | 'customerSnapshot'
  | 'currency'
  | 'paymentTermsPreset'
  | 'tags'
  | 'notes'
  | 'linkedProjectId'
  | 'linkedSubrentalId'
  | 'linkedTimesheetId'
  | 'linkedSourceNameSnapshot'
  | 'recurringScheduleId'
  | 'recurringCycleDate'
>

/** A new invoice. What its document says comes from the payload. */
export function buildInvoiceRecord({
  invoicePayload,
  ...given
}: Given & { invoicePayload?: InvoicePayload }): WholeInvoice {
  const taxTreatment = (invoicePayload?.tax_treatment ?? 'standard') as TaxTreatment
  const sourcePayload = normalizePayloadIntraCommunityKind(invoicePayload, taxTreatment)
  const { invoice_date, due_date, start_date, end_date, currency, items = [] } = sourcePayload
  const now = nowIso()
  // Reads the payload as it was given, while the record keeps the normalised one. Where no kind
  // applies, as with 'standard', the field is left out of the record.
  const kind = resolveIntraCommunityKind({ taxTreatment, sourcePayload: invoicePayload })
  // Order matters in this object: given fields replace the defaults above them, and what follows
  // replaces given fields. Undefined values are filtered out first, since spreading `status:
  // undefined` would wipe out 'draft'; a null still gets through.
  return withTotals({
    id: generateId(),
    status: 'draft',
    statusHistory: [],
    invoiceNumber: null,
    paidAmount: 0,
    tags: [],
    notes: null,
    paymentTermsPreset: 'net14',
    ...Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined)),
    createdAt: now,
    updatedAt: now,
    ...(invoice_date && { invoiceDate: invoice_date }),
    dueDate: due_date ?? null,
    leistungsdatumStart: start_date ?? null,
    leistungsdatumEnd: end_date ?? null,
    taxTreatment,
    ...(kind && { intraCommunityKind: kind }),
    currency: given.currency ?? currency ?? 'EUR',
    lineItems: items as InvoiceLineItem[],
    sourcePayload,
  })
}
