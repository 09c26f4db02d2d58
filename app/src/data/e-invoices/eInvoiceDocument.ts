export interface EInvoiceParty {
  name: string | null
  /** The address of whoever wrote the invoice, in one line. */
  address: string | null
  street: string | null
  postalCode: string | null
  city: string | null
  /** Two letters. */
  countryCode: string | null
  email: string | null
  vatId: string | null
  taxNumber: string | null
}

export interface EInvoiceTaxGroup {
  ratePercent: number
  basis: number
  amount: number
  /** The category of EN 16931, such as "S" or "AE". */
  category: string | null
}

export interface EInvoiceLineItem {
  name: string
  quantity: number
  /** The unit as the document codes it, such as "HUR". */
  unit: string | null
  unitPriceNet: number
  lineNet: number
  /** Null where the document says nothing. */
  taxRatePercent: number | null
}

/** An invoice from outside, whichever way it was written. */
export interface EInvoiceDocument {
  _format: 'cii' | 'ubl' | 'facturae'
  _profile: string | null
  documentType: 'invoice' | 'credit_note'
  seller: EInvoiceParty
  buyer: EInvoiceParty
  buyerReference: string | null
  buyerVatId: string | null
  invoiceNumber: string | null
  /** "YYYY-MM-DD", like all days here. */
  issueDate: string | null
  dueDate: string | null
  /** When the work was done or the gear was out; null where the document says nothing. */
  servicePeriod: { start: string; end: string } | null
  currency: string
  lineNetTotal: number
  taxBasisTotal: number
  taxTotal: number
  grandTotal: number
  /** What was paid before the invoice was written. */
  prepaid: number
  /** The numbers of invoices that it names as its predecessors, such as those of deposits. */
  earlierNumbers: readonly string[]
  /** What is left to pay. */
  duePayable: number
  taxBreakdown: EInvoiceTaxGroup[]
  reverseCharge: boolean
  paymentIban: string | null
  paymentReference: string | null
  lineItems: EInvoiceLineItem[]
  notes: string | null
  rawXml: string | null
  validationWarnings: EInvoiceWarning[]
  /** The file has a signature, which nobody here checks. */
  isSigned?: boolean
}

export interface EInvoiceWarning {
  /** The rule of EN 16931, such as "BR-02". */
  rule: string
  message: string
}

/** Whether the customer owes the tax, by a category of EN 16931. */
export const isReverseCharge = (groups: readonly EInvoiceTaxGroup[]): boolean =>
  groups.some(({ category }) => category === 'AE')
