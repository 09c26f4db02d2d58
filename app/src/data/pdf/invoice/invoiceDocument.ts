import type { LayoutTemplate } from '@/data/pdf-templates'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'

/** What the paper of an invoice is made from, whether it is a draft or was issued years ago. */
export interface InvoiceDocument {
  invoice: Invoice
  /** What was frozen with it; of a draft what would be. */
  contents: InvoicePayload
  /** The seller's logo, as a data address. */
  logo?: string | undefined
  /** The layout as `resolveLayoutTemplate` answers it. Without one the paper has the standard look. */
  layout?: LayoutTemplate | null
}
