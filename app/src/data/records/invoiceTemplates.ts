import { type InState, recordList } from '../recordKind'

interface BothLanguages {
  de?: string
  en?: string
}

/** What mails and papers say around the lines of an invoice. */
export interface InvoiceTemplate {
  id: string
  ownerUid?: string
  companyId?: string
  name?: string
  isDefault?: boolean
  slots?: {
    subject?: BothLanguages
    intro?: BothLanguages
    dueDateSentence?: BothLanguages
    paymentTerms?: BothLanguages
    footer?: BothLanguages
    signatureLine?: BothLanguages
  }
  createdAt?: string
  updatedAt?: string
  lastUsedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    invoiceTemplates: InState<typeof invoiceTemplates>
  }
}

export const invoiceTemplates = recordList<InvoiceTemplate>('invoiceTemplates', {
  keepsDeleted: true,
  refersTo: { companyId: 'companies' },
  bookkeeping: ['lastUsedAt'],
  texts: { de: 'lines', en: 'lines' },
})
