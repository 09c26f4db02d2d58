import { type InState, recordList } from '../recordKind'

/** Whoever sends a business paper, as it names them, whatever their settings say later. */
export interface PaperSeller {
  companyName?: string
  /** Of the person whom the customer knows. */
  contactPerson?: string
  street?: string
  postalCode?: string
  city?: string
  /** Two letters. */
  countryCode?: string
  email?: string
  phone?: string
  steuernummer?: string
  ustIdNr?: string
  handelsregisterNr?: string
  vereinsregisterNr?: string
  iban?: string
  bic?: string
  /** Where it is not the company. */
  accountHolder?: string
  /** What the law asks of companies, such as who manages them, in one line. */
  legalNotice?: string
}

/** Of a text template, in the language of the paper. */
export interface PaperTexts {
  intro?: string
  dueDateSentence?: string
  paymentTerms?: string
  footer?: string
  signatureLine?: string
}

/** What an invoice is printed from, with snake-case names. Whoever makes a document adds what its paper needs. */
export interface InvoicePayload {
  seller?: PaperSeller
  texts?: PaperTexts
  /** Of the paper. */
  language?: 'de' | 'en'
  /** ISO 8601: the paper tells this time, so it is the same file each time it is made. */
  renderedAt?: string
  /** The file of the seller's logo, by its hash. */
  logo?: string | null
  /** "#336699" */
  accentColor?: string | null
  showGiroCode?: boolean
  /** Its paper says that it is an e-invoice, where it is one. Older papers don't. */
  namesEInvoice?: boolean
  /** The invoice that this one cancels or credits. */
  corrects?: { invoiceNumber: string; invoiceDate?: string | null }
  linked_project_name?: string
  invoice_date?: string | null
  due_date?: string | null
  /** When the service was given. */
  start_date?: string | null
  end_date?: string | null
  tax_treatment?: string
  intra_community_kind?: unknown
  currency?: string
  items?: readonly object[]
  [other: string]: unknown
}

/** What the paper of an invoice was made from, under the id of the invoice: lists of invoices do without it. */
export interface InvoicePaper {
  id: string
  /** From the moment when its invoice waits for a number. The invoice keeps its hash. */
  isFrozen?: boolean
  sourcePayload?: InvoicePayload
  renderedTemplateSnapshot?: object | null
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    invoicePapers: InState<typeof invoicePapers>
  }
}

export const invoicePapers = recordList<InvoicePaper>('invoicePapers', {
  isLong: true,
  keepsDeleted: true,
  isSensitive: true,
  isLocked: ({ isFrozen }, field) => !!isFrozen && field !== 'id' && field !== 'updatedAt',
  // Whoever makes a draft of its invoice again; that one says whether it may.
  mayReopen: (_, edited) => !edited.isFrozen,
})
