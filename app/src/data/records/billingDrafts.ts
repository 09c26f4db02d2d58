import { rowsOf, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

interface BillingDraftLineItem {
  id: string
  name?: string
  description?: string
  quantity?: number
  /** What is counted, as invoices have it, such as "day". */
  unit?: string
  /** Net price, as all amounts of a draft. */
  unitPrice?: number
  totalPrice?: number
  /** Report of the lost item that this line bills: once the item is found, the line goes. */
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
    /** The customer's id in the other program. */
    id?: string
    name?: string
    email?: string
    phone?: string
    street?: string
    zip?: string
    city?: string
    /** Code of two letters, such as "DE". */
    country?: string
  }
  lineItems?: BillingDraftLineItem[]
  /** One percentage for all lines: work with two tax rates makes two drafts. */
  taxRate?: number
  subtotal?: number
  discountAmount?: number
  discountPercent?: number
  /** Net sum: the other program adds the tax. */
  total?: number
  taxAmount?: number
  /** Text that the customer reads above the lines. */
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
