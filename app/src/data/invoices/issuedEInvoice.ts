import { roundMoney } from '@common/money'
import type { CustomerSnapshot, Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { isNumber } from '@/shared/utils/plain'

interface Buyer {
  name: string | null
  email: string | null
  street: string | null
  postalCode: string | null
  city: string | null
  countryCode: string | null
  vatId: string | null
}

interface Line {
  name: string
  quantity: number
  unitPriceNet: number
  lineNet: number
  taxRatePercent: number | null
}

/** The parts of an e-invoice that an invoice of ours takes over. */
interface IssuedDocument {
  documentType: 'invoice' | 'credit_note'
  buyer: Buyer
  invoiceNumber: string | null
  issueDate: string | null
  dueDate: string | null
  servicePeriod?: { start: string; end: string } | null
  currency: string
  taxBasisTotal: number
  taxTotal: number
  grandTotal: number
  duePayable: number
  reverseCharge: boolean
  lineItems: readonly Line[]
}

export const customerOfEInvoice = (buyer: Buyer): CustomerSnapshot => ({
  name: buyer.name?.trim() || '—',
  email: buyer.email ?? '',
  street: buyer.street ?? '',
  postalCode: buyer.postalCode ?? '',
  city: buyer.city ?? '',
  countryCode: (buyer.countryCode ?? '').toUpperCase().slice(0, 2),
  ...(buyer.vatId && { ustIdNr: buyer.vatId }),
  customerType: 'business',
  customerLanguage: 'de',
})

interface Fallbacks {
  taxRate: number
  /** The customer has paid it all, whatever the document says. */
  isPaid?: boolean
  /** The text of the one line that stands for a document without any. */
  description: string
}

export function linesOfEInvoice(
  { lineItems, taxBasisTotal }: Pick<IssuedDocument, 'lineItems' | 'taxBasisTotal'>,
  { taxRate, description }: Fallbacks,
): InvoiceLineItem[] {
  const line = (position: number, fields: Partial<InvoiceLineItem>): InvoiceLineItem => ({
    id: generateId(),
    position,
    kind: 'freeform',
    productId: null,
    sourceRef: null,
    manualOverride: true,
    unit: 'flat',
    lineDiscountType: null,
    lineDiscountValue: null,
    ...fields,
  })
  if (!lineItems.length) return [line(1, { quantity: 1, unitPrice: taxBasisTotal, taxRate, description })]
  return lineItems.map(({ name, quantity: given, unitPriceNet, lineNet, taxRatePercent }, index) => {
    const quantity = isNumber(given) && given !== 0 ? given : 1
    return line(index + 1, {
      quantity,
      unitPrice:
        isNumber(unitPriceNet) && unitPriceNet !== 0 ? unitPriceNet : roundMoney((lineNet || 0) / quantity),
      taxRate: isNumber(taxRatePercent) ? taxRatePercent : taxRate,
      description: name.trim() || `Position ${index + 1}`,
    })
  })
}

/** An invoice that we wrote elsewhere. It keeps its own number and totals, and nobody changes it here. */
export function invoiceOfEInvoice(document: IssuedDocument, fallbacks: Fallbacks): Omit<Invoice, 'id'> {
  const isCreditNote = document.documentType === 'credit_note'
  // Credit notes are written with amounts above 0; here they take away.
  const signed = (amount: number) => (isCreditNote ? -Math.abs(amount) : amount)
  const isPaid = fallbacks.isPaid || document.duePayable <= 0
  const lines = linesOfEInvoice(document, fallbacks)
  return {
    importedFrom: 'einvoice',
    status: isPaid ? 'paid' : 'sent',
    invoiceNumber: document.invoiceNumber,
    invoiceDate: document.issueDate ?? undefined,
    dueDate: document.dueDate,
    ...(document.servicePeriod && {
      leistungsdatumStart: document.servicePeriod.start,
      leistungsdatumEnd: document.servicePeriod.end,
    }),
    currency: document.currency || 'EUR',
    taxTreatment: document.reverseCharge ? 'reverse_charge' : 'standard',
    customerSnapshot: customerOfEInvoice(document.buyer),
    lineItems: lines.map((line) => ({ ...line, unitPrice: signed(line.unitPrice ?? 0) })),
    subtotal: signed(document.taxBasisTotal),
    taxAmount: signed(document.taxTotal),
    total: signed(document.grandTotal),
    paidAmount: isPaid ? 0 : signed(roundMoney(document.grandTotal - document.duePayable)),
    ...(isCreditNote && { isCreditNote }),
    tags: [],
    notes: null,
  }
}
