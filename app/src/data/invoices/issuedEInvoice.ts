import { roundMoney } from '@common/money'
import { lineNet } from '@common/sales/totals'
import type { Issuer } from '@/data/companies'
import type { CustomerSnapshot, Invoice, InvoiceLineItem, TaxTreatment } from '@/data/records/invoices'
import { toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { isNumber } from '@/shared/utils/plain'
import { treatmentOfUntaxed } from './taxArea'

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
  taxBreakdown?: readonly { category: string | null; ratePercent: number; basis: number }[]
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

type Seller = Pick<Issuer, 'countryCode' | 'vatStatus'>

/** Goods for a business elsewhere in the EU. */
const isDelivery = ({ taxBreakdown = [] }: Pick<IssuedDocument, 'taxBreakdown'>) =>
  taxBreakdown.some(({ category }) => category === 'K')

/** Why an e-invoice charges no tax. Some say so by a code, and others in words alone. */
export function treatmentOfEInvoice(
  document: Omit<IssuedDocument, 'lineItems'>,
  seller: Seller,
): TaxTreatment {
  const { taxTotal, reverseCharge, buyer, servicePeriod, issueDate } = document
  if (taxTotal) return 'standard'
  if (reverseCharge || isDelivery(document)) return 'reverse_charge'
  const day = servicePeriod?.end || issueDate || toIsoDay()
  return treatmentOfUntaxed({ customerSnapshot: customerOfEInvoice(buyer) }, seller, day)
}

interface Fallbacks {
  seller: Seller
  taxRate: number
  /** The customer has paid it all, whatever the document says. */
  isPaid?: boolean
  /** The text of the one line that stands for a document without any. */
  description: string
  /** The text of lines for what else makes up the total. */
  adjustment: string
}

export function linesOfEInvoice(
  { lineItems, taxBasisTotal }: Pick<IssuedDocument, 'lineItems' | 'taxBasisTotal'>,
  { taxRate, description }: Pick<Fallbacks, 'taxRate' | 'description'>,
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

/** Lines for discounts and surcharges of the whole document, or of a line: what is declared follows from the lines. */
function adjustmentsOf(
  { taxBreakdown = [] }: Pick<IssuedDocument, 'taxBreakdown'>,
  lines: readonly InvoiceLineItem[],
  description: string,
): InvoiceLineItem[] {
  return taxBreakdown.flatMap(({ ratePercent: taxRate, basis }) => {
    const ofRate = lines.filter((line) => line.taxRate === taxRate)
    const unitPrice = roundMoney(ofRate.reduce((rest, line) => rest - lineNet(line), basis))
    return unitPrice && lines.length
      ? [
          {
            ...lines[0],
            id: generateId(),
            position: lines.length + 1,
            quantity: 1,
            unitPrice,
            taxRate,
            description,
          },
        ]
      : []
  })
}

/** An invoice that we wrote elsewhere. It keeps its own number and totals, and nobody changes it here. */
export function invoiceOfEInvoice(document: IssuedDocument, fallbacks: Fallbacks): Omit<Invoice, 'id'> {
  const isCreditNote = document.documentType === 'credit_note'
  // Credit notes are written with amounts above 0; here they take away.
  const signed = (amount: number) => (isCreditNote ? -Math.abs(amount) : amount)
  const isPaid = fallbacks.isPaid || document.duePayable <= 0
  const taxRate = document.taxTotal ? fallbacks.taxRate : 0
  const ofDocument = linesOfEInvoice(document, { ...fallbacks, taxRate })
  const lines = [...ofDocument, ...adjustmentsOf(document, ofDocument, fallbacks.adjustment)]
  const isTurned = isCreditNote && document.grandTotal > 0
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
    taxTreatment: treatmentOfEInvoice(document, fallbacks.seller),
    ...(isDelivery(document) && { intraCommunityKind: 'goods' }),
    customerSnapshot: customerOfEInvoice(document.buyer),
    lineItems: lines.map((line) => (isTurned ? { ...line, unitPrice: 0 - (line.unitPrice ?? 0) } : line)),
    subtotal: signed(document.taxBasisTotal),
    taxAmount: signed(document.taxTotal),
    total: signed(document.grandTotal),
    paidAmount: isPaid ? 0 : signed(roundMoney(document.grandTotal - document.duePayable)),
    ...(isCreditNote && { isCreditNote }),
    tags: [],
    notes: null,
  }
}
