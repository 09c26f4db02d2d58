import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** Suppliers' invoices may arrive by mail: devices of everybody else never ask for any. */
    hasEInvoiceInbox?: boolean
  }
}

export const hasEInvoiceInbox = preferenceSection('hasEInvoiceInbox')
