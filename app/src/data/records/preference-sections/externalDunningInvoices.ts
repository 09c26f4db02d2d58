import type { Mahnung } from '@/data/records/invoices'
import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** An invoice that another program wrote, and whose reminders are written here. */
export interface ExternalDunningInvoice {
  id: string
  /** Missing means the default company. */
  companyId?: string
  invoiceNumber?: string
  customerName?: string
  customerEmail?: string
  /** Consumers and businesses pay different interest, and only businesses a flat fee: somebody has to say which. */
  customerType?: 'consumer' | 'business'
  street?: string
  postalCode?: string
  city?: string
  /** Two letters. */
  countryCode?: string
  amountGross?: number
  currency?: string
  /** "YYYY-MM-DD", like `dueDate`. */
  invoiceDate?: string
  dueDate?: string
  /** ISO 8601 */
  paidAt?: string | null
  mahnungen?: Mahnung[]
  /** Since when it is in default, where that is not the day after it was due, and why. */
  verzugStartDate?: string | null
  verzugStartDateOverrideReason?: string | null
}

declare module '@/data/records/preferences' {
  interface Preferences {
    externalDunningInvoices?: ExternalDunningInvoice[]
  }
}

export const externalDunningInvoices = preferenceSection('externalDunningInvoices', {
  read: rowsOf<ExternalDunningInvoice>,
  refersTo: { companyId: 'companies', templateId: null, messageId: null, pdfFileId: null },
})
