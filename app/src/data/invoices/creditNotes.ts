import { roundMoney } from '@common/money'
import { discountedNets } from '@common/sales/totals'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { deepClone } from '@/shared/utils/plain'
import { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'

/** What of a line can still be credited. */
export interface CreditableLine {
  line: InvoiceLineItem
  quantity: number
  /** The net amount after all discounts. */
  net: number
}

const creditedIn = (line: InvoiceLineItem, credits: readonly InvoiceLineItem[]) => {
  const parts = credits.filter(
    ({ sourceRef }) => sourceRef?.kind === 'invoiceLine' && sourceRef.id === line.id,
  )
  const sum = (amounts: (number | undefined)[]) => amounts.reduce<number>((all, one) => all + (one ?? 0), 0)
  return {
    quantity: sum(parts.map(({ quantity }) => quantity)),
    net: sum(parts.map(({ lineNet }) => lineNet)),
  }
}

const creditsOf = (invoice: Invoice, invoices: readonly Invoice[], exceptId?: string): Invoice[] =>
  invoices.filter(
    ({ id, isCreditNote, creditsInvoiceId, deleted, status }) =>
      isCreditNote &&
      creditsInvoiceId === invoice.id &&
      id !== exceptId &&
      !deleted &&
      status !== 'cancelled',
  )

/** The lines of an invoice less what other credit notes have of them, drafts included. */
export function creditableLines(
  invoice: Invoice,
  invoices: readonly Invoice[],
  exceptId?: string,
): CreditableLine[] {
  const { lineItems = [] } = invoice
  const credits = creditsOf(invoice, invoices, exceptId).flatMap((note) => note.lineItems ?? [])
  const nets = discountedNets(invoice)
  return lineItems.map((line, index) => {
    const credited = creditedIn(line, credits)
    return {
      line,
      quantity: Math.max(0, roundMoney((line.quantity ?? 0) - credited.quantity, 6)),
      net: roundMoney((nets[index] ?? 0) + credited.net),
    }
  })
}

/** A price whose product with the quantity is exactly that amount. */
const priceOf = (net: number, quantity: number): number => {
  const readable = roundMoney(net / quantity, 4)
  return roundMoney(readable * quantity) === net ? readable : net / quantity
}

/** The lines that take back so much of each, by the id of the line. What is left of one takes its last cent along. */
export function creditLines(
  left: readonly CreditableLine[],
  quantities: ReadonlyMap<string, number>,
): InvoiceLineItem[] {
  return left.flatMap(({ line, quantity: most, net }): InvoiceLineItem[] => {
    const quantity = Math.min(most, quantities.get(line.id) ?? 0)
    if (quantity <= 0) return []
    const amount = quantity === most ? net : roundMoney((net * quantity) / most)
    const { description, unit, taxRate } = line
    return [
      {
        description,
        unit,
        taxRate,
        quantity,
        id: generateId(),
        kind: 'source',
        sourceRef: { kind: 'invoiceLine', id: line.id },
        manualOverride: false,
        unitPrice: 0 - priceOf(amount, quantity),
        lineNet: 0 - amount,
      },
    ]
  })
}

/** A draft that corrects a part of an invoice, or all that is left of it. */
export function buildCreditNote(
  invoice: Invoice,
  lineItems: readonly InvoiceLineItem[],
  invoiceDate: string,
): WholeInvoice {
  const { ownerUid, companyId, currency, taxTreatment = 'standard', intraCommunityKind } = invoice
  const { linkedProjectId, linkedSubrentalId, linkedTimesheetId, linkedSourceNameSnapshot } = invoice
  return withTotals({
    ...buildInvoiceRecord({
      ownerUid,
      companyId,
      currency,
      paymentTermsPreset: 'due_on_receipt',
      linkedProjectId,
      linkedSubrentalId,
      linkedTimesheetId,
      linkedSourceNameSnapshot,
      customerSnapshot: deepClone(invoice.customerSnapshot),
      invoicePayload: {
        invoice_date: invoiceDate,
        start_date: invoice.leistungsdatumStart ?? null,
        end_date: invoice.leistungsdatumEnd ?? null,
        tax_treatment: taxTreatment,
        ...(intraCommunityKind && { intra_community_kind: intraCommunityKind }),
      },
    }),
    customerReference: invoice.customerReference ?? null,
    ...(invoice.fxRate && { fxRate: invoice.fxRate }),
    lineItems: lineItems.map((line, index) => ({ ...line, position: index + 1 })),
    isCreditNote: true,
    creditsInvoiceId: invoice.id,
  })
}

/** Whether a credit note takes back more than other ones have left of its invoice. */
export function exceedsInvoice(creditNote: Invoice, invoice: Invoice, invoices: readonly Invoice[]): boolean {
  const isAhead = ({ status = 'draft' }: Invoice) => status !== 'draft'
  const left = creditableLines(invoice, invoices.filter(isAhead), creditNote.id)
  return (creditNote.lineItems ?? []).some((credit) => {
    const place = left.find(({ line }) => line.id === credit.sourceRef?.id)
    if (!place || (credit.quantity ?? 0) > place.quantity) return true
    return roundMoney(place.net + (credit.lineNet ?? 0)) * place.net < 0
  })
}
