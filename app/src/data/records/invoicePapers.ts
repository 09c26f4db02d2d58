import { type InState, recordList } from '../recordKind'

/** What an invoice is printed from, with snake-case names. Whoever makes a document adds what its paper needs. */
export interface InvoicePayload {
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
