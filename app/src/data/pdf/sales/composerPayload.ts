import type { LineColumn } from '@/data/pdf-templates'
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { PdfTemplate } from '@/data/records/pdfTemplates'

/** The business papers that share one look and one set of blocks. */
export type SalesKind = NonNullable<PdfTemplate['docKind']>

export interface ComposerSeller extends PaperSeller {
  name?: string
  /** The address in lines, where its parts are not known. */
  address?: string
}

export interface ComposerCustomer {
  name?: string
  /** The person, where the name is a company's. */
  contact?: string
  street?: string
  postalCode?: string
  city?: string
  countryCode?: string
  address?: string
  email?: string
  customerNumber?: string
  ustIdNr?: string
  formattedAddress?: string
  customerType?: string | undefined
}

export interface ComposerLine {
  /** The first line is what was sold; the others explain it. */
  description: string
  quantity: number
  unitPrice?: number
  unit?: string | undefined
  articleNumber?: string | undefined
  taxRate?: number | undefined
  /** The net amount after the line's own discount. */
  lineNet: number
  lineDiscount?: { type: string; value: number } | null
  /** "subtotal" names the sum of those above, "freetext" says something between them. */
  kind?: string
  /** Small behind what was sold, such as "Optional". */
  badge?: string
  /** The customer has a choice: its amount doesn't count yet. */
  isAlternative?: boolean
  alternativeGroupId?: string | null
  group?: string | null
  /** The heading above this line and those that follow. */
  heading?: { name: string; notes?: string }
  /** What the line was made of, such as the parts of a set. */
  components?: { name: string; quantity: number }[]
  orderedQuantity?: number
  actualQuantityDelivered?: number
  substitutionNote?: string
}

export interface RateSum {
  /** The rate in percent. */
  rate: number
  net: number
  tax: number
}

export interface Demands {
  /** What stands above the rows, in bold. */
  reference: string
  /** The last one is the total. */
  rows: { label: string; amount: number }[]
  /** How the amounts come about, small below them. */
  notes: string[]
}

/** What a business paper says, whichever layout it has. An adapter for each kind of paper makes it from its record. */
export interface ComposerPayload {
  kind: SalesKind
  /** Whether the paper was issued with the former head and names of columns, which then stay. */
  hasFormerHead?: boolean
  currency?: string
  profile?: ComposerSeller
  customerSnapshot?: ComposerCustomer
  customer?: ComposerCustomer
  project?: { name?: string; code?: string; shootingDates?: string } | null
  invoice?: {
    /** What the paper is called. */
    docKind?: string
    /** Stands large on top where no project is known. */
    title?: string
    /** The line below the title. */
    subtitle?: string
    invoiceNumber?: string
    /** "YYYY-MM-DD", like all days here. */
    issuedAt?: string | null
    /** The last day to pay an invoice, or to accept an offer. */
    dueAt?: string | null
    customerReference?: string | null
    serviceStart?: string | null
    serviceEnd?: string | null
  }
  /** What stands beside the address, in place of the usual particulars. */
  particulars?: { label: string; value: string; emphasis?: boolean }[]
  /** What of the total is paid in advance: a share while the customer can still choose what it comes to. */
  deposit?: ({ amount: number } | { percent: number }) & { due: string }
  /** Stands in place of lines and totals, where a letter asks for money. */
  demands?: Demands
  lineItems?: ComposerLine[]
  /** What was paid before, net and below 0: no discount reduces it. */
  deductions?: { label: string; amount: number }[]
  /** Net, after discounts. */
  subtotal?: number
  taxAmount?: number
  total?: number
  /** What each rate adds. Without it the lines tell. */
  perRate?: RateSum[]
  /** The tax rate of lines that name none, in percent. */
  taxRate?: number
  /** The lines name prices with tax, and it is a part of the total. */
  isGross?: boolean
  /** Names of columns, where they are others than usual. */
  columnTitles?: Partial<Record<LineColumn, string>>
  /** Off the whole paper, in percent where it was agreed so. */
  discountPercent?: number | undefined
  /** Why no tax is charged, as the law wants it said. */
  vatExemptionNote?: string | null
  skonto?: { percent: number; withinDays: number } | null
  /** The day on which the whole sum came: the paper then doesn't say how to pay. */
  paidOn?: string | undefined
  /** Whether a code for the customer's banking app stands beside the bank details. */
  showGiroCode?: boolean
  /** Letters around the lines. */
  letter?: { subject?: string; greeting: string[]; closing: string[] }
  /** The very end of a letter: what the law says, the closing and who signs. */
  signed?: { legal: string; regards: string; name: string }
  /** The day until which to pay, in the seller's own words. */
  dueText?: string | undefined
  paymentText?: string | undefined
  /** What stands at the foot of every page. */
  footerText?: string | undefined
  /** The seller's signature as a data address. */
  signature?: string | undefined
  branding?: { accentColor?: string | null; logo?: string | undefined }
}
