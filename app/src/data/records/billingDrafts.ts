import { rowsOf, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

interface BillingDraftLineItem {
  id: string
  name?: string
  description?: string
  quantity?: number
  /** Net, as all amounts here. */
  unitPrice?: number
  totalPrice?: number
  /** Of the lost item that it bills: once that is found, the line goes. */
  linkedDamageReportId?: string
}

/** What waits to be billed: lines of lost items, and what another accounting program gets. */
export interface BillingDraft {
  id: string
  /** Missing means the default company. */
  companyId?: string
  projectId?: string | null
  projectName?: string
  customer?: {
    /** What the other program calls them. */
    id?: string
    name?: string
    email?: string
    phone?: string
    street?: string
    zip?: string
    city?: string
    /** Two letters. */
    country?: string
  }
  lineItems?: BillingDraftLineItem[]
  /** In percent, and one for all lines: with two rates there are two drafts. */
  taxRate?: number
  subtotal?: number
  discountAmount?: number
  discountPercent?: number
  /** The other program adds the tax. */
  total?: number
  taxAmount?: number
  /** For the customer. */
  notes?: string
  internalNotes?: string
  /** Days as "YYYY-MM-DD". */
  rentalPeriod?: { startDate?: string; endDate?: string; days?: number } | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    billingDrafts: InState<typeof billingDrafts>
  }
}

export const billingDrafts = recordList<BillingDraft>('billingDrafts', {
  keepsDeleted: true,
  isSensitive: true,
  texts: { internalNotes: 'lines' },
  refersTo: {
    companyId: 'companies',
    projectId: 'projects',
    linkedDamageReportId: 'damageReports',
  },
  read: (stored) =>
    withFields(withShapes(stored, { notes: 'text', internalNotes: 'text' }), {
      ...(stored.lineItems && { lineItems: rowsOf<BillingDraftLineItem>(stored.lineItems) }),
    }),
})
