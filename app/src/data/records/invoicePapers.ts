import { type InState, recordList } from '../recordKind'

/** Whoever sends a business paper, as it names them, whatever their settings say later. */
export interface PaperSeller {
  companyName?: string
  /** The person whom the customer knows. */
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
  /** Where people pay without an IBAN, with the code of the bank. */
  accountNumber?: string
  bankCode?: string
  /** Who owns the account, if not the company. */
  accountHolder?: string
  /** What the law asks of companies, such as who manages them, in one line. */
  legalNotice?: string
}

/** Texts around the lines of an invoice, from its text template, in the language of the paper. */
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
  /** Language of the paper. */
  language?: 'de' | 'en'
  /** ISO 8601. The paper shows this time, so that making it again gives the same file. */
  renderedAt?: string
  /** The file of the seller's logo, by its hash. */
  logo?: string | null
  /** "#336699" */
  accentColor?: string | null
  showGiroCode?: boolean
  /** The paper of an e-invoice says that it is one. Older papers don't. */
  namesEInvoice?: boolean
  /** Number and date stand in the head, as on all papers. Older ones have them beside the address. */
  hasSharedHead?: boolean
  /** What was paid before stands below the discount. Older papers have it among the lines. */
  deductsBelow?: boolean
  /** The seller's country, whose law says why there is no VAT. Older papers name that of Germany. */
  lawOf?: string
  /** The day on which the whole sum came, where that was before the invoice: it asks nobody to pay. */
  paidOn?: string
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
  /** What the paper of a sub-rental says besides: the groups and discounts of its lines, in their order, and its notes. */
  subrental?: {
    lines: {
      heading?: { name: string; notes?: string }
      lineDiscount?: { type: string; value: number } | null
    }[]
    notes?: string
  }
  [other: string]: unknown
}

/** What the paper of an invoice was made from, under the id of the invoice: lists of invoices do without it. */
export interface InvoicePaper {
  id: string
  /** Set once the invoice waits for a number: then the paper no longer changes, and the invoice keeps its hash. */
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
  // Making a draft of an invoice again opens its paper, too; the invoice says whether that is allowed.
  mayReopen: (_, edited) => !edited.isFrozen,
})
