import { actingUid } from '@/data/auth'
import {
  buildInvoiceRecord,
  computeDueDate,
  termsOfContact,
  type WholeInvoice,
  withTotals,
} from '@/data/invoices'
import { notifyQuoteConverted } from '@/data/notifications/factories'
import { canTransitionQuoteStatus, isBillable, standingInvoice, withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getIssuer } from '../companies'
import { findContact, getContacts } from '../contacts'
import {
  addInvoice,
  businessDay,
  linesOfOrder,
  withMoreLines,
  withoutAdded,
  withProjectName,
} from '../invoices'
import { getLoaded, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { workedDaysOf } from './daysOfOrder'
import { orderedAs } from './orderedAs'
import { deductionsOf } from './quoteOrder'
import { readRest } from './readRest'

/** What the customer ordered, at the prices of the quote. Its total is the same to the cent. */
export function invoiceOfQuote(quote: Quote): WholeInvoice {
  const issuer = getIssuer(quote)
  const { customerSnapshot, poNumber, projectId, taxTreatment = 'standard', currency = 'EUR' } = quote
  const rental = quote.sourceRefs?.find(({ kind }) => kind === 'subrental')
  const terms = termsOfContact(findContact(customerSnapshot?.contactId), getContacts())
  const invoiceDate = businessDay()
  const draft: WholeInvoice = {
    ...buildInvoiceRecord({
      ownerUid: actingUid(),
      companyId: quote.companyId,
      currency,
      customerSnapshot,
      paymentTermsPreset: issuer.paymentTermsPreset,
      invoicePayload: {
        invoice_date: invoiceDate,
        tax_treatment: taxTreatment,
        intra_community_kind: quote.intraCommunityKind,
      },
    }),
    ...terms,
    ...(poNumber && { customerReference: poNumber }),
    linkedProjectId: projectId ?? null,
    linkedSubrentalId: rental?.id ?? null,
    linkedSourceNameSnapshot: customerSnapshot?.projectNameAtCreation ?? null,
    ...workedDaysOf(quote),
    globalDiscount: quote.globalDiscount ?? null,
    lineItems: linesOfOrder(quote),
    sourceRefs: [{ kind: 'quote', id: quote.id }],
  }
  const dueDate = computeDueDate({ invoiceDate, preset: draft.paymentTermsPreset })
  return withTotals(withProjectName({ ...draft, dueDate }))
}

/** The whole order, less what was paid of it. */
function closing(order: WholeInvoice, deducted: Partial<Invoice>, id: string): WholeInvoice {
  return withTotals({
    ...order,
    ...deducted,
    id,
    lineItems: withMoreLines(order.lineItems ?? [], deducted.lineItems ?? []),
  })
}

/**
 * Makes the draft of an invoice from what the customer accepted, or with `isRest` from what other invoices have left of it.
 * Two devices that press at once make one. `acknowledged` says that somebody knows how late it is.
 */
export async function convertToInvoice(
  id: string,
  { acknowledged = false, isRest = false } = {},
): Promise<Invoice | null> {
  await Promise.all([customerQuotes, orderConfirmations, invoices].map((kind) => loadRecords(kind)))
  const quote = orderedAs(id)
  if (!quote) return null
  const made = standingInvoice(getRecord(invoices, quote.convertedInvoiceId ?? ''), getLoaded(invoices))
  if (made) return made
  if (!isBillable(quote, made)) return null
  const { order } = withoutAdded(quote, getLoaded(invoices))
  const rest = isRest ? await readRest(quote) : undefined
  const deducted = await deductionsOf(quote)
  const tries = (quote.events ?? []).filter(({ action }) => action === 'invoiced').length
  const invoiceId = stableId(`quote ${id} invoice ${tries}`)
  const at = nowIso()
  const details = { invoiceId, ...(acknowledged && { acknowledgedLate: true }) }
  inOneStep(() => {
    if (!getRecord(invoices, invoiceId))
      addInvoice(closing(invoiceOfQuote(rest ?? order), deducted, invoiceId))
    updateRecord(customerQuotes, id, (current) =>
      withQuoteEvent(
        {
          ...current,
          convertedInvoiceId: invoiceId,
          ...(canTransitionQuoteStatus(current.status, 'converted_to_invoice') && {
            status: 'converted_to_invoice',
          }),
        },
        { id: stableId(`${invoiceId} made`), at, action: 'invoiced', byUid: actingUid(), details },
      ),
    )
  })
  await whenSaved()
  const customerName = quote.customerSnapshot?.name ?? ''
  void notifyQuoteConverted({ quoteId: id, quoteNumber: quote.quoteNumber ?? '', invoiceId, customerName })
  return getRecord(invoices, invoiceId) ?? null
}
