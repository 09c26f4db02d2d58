import { rowsOf, withFields, withShapes } from '@/shared/utils/shape'
import { paperLocks } from '../paperLocks'
import { type InState, recordList } from '../recordKind'
import { recountLines } from '../recountLines'
import type { CustomerSnapshot, InvoiceLineItem, TaxTreatment } from './invoices'

export type OrderConfirmationStatus =
  'draft' | 'pending' | 'sent' | 'acknowledged' | 'expired' | 'cancelled' | 'superseded'

export interface OrderLine extends InvoiceLineItem {
  /** For how many days the line is rented: its quantity counts each unit on each day. */
  days?: number
  assetTag?: string | null
}

/** What a customer has ordered, in writing. */
export interface OrderConfirmation {
  id: string
  userId?: string
  /** Missing means the default company. */
  companyId?: string
  status?: OrderConfirmationStatus
  /** "AB-2026-0001"; a draft has no number yet. */
  orderConfirmationNumber?: string | null
  numberRequestedAt?: string
  customerSnapshot?: CustomerSnapshot
  lineItems?: OrderLine[]
  taxTreatment?: TaxTreatment
  /** What is sold abroad without tax. */
  intraCommunityKind?: 'goods' | 'services'
  currency?: string
  /** Discount of the quote: without it more would be confirmed than was accepted. */
  globalDiscount?: { type: 'percent' | 'absolute'; value: number } | null
  subtotal?: number
  taxAmount?: number
  total?: number
  customerReference?: string | null
  /** "YYYY-MM-DD", like all days here. */
  validUntil?: string | null
  /** Printed at the foot. */
  notes?: string | null
  issueDate?: string
  leistungsdatumStart?: string | null
  leistungsdatumEnd?: string | null
  linkedProjectId?: string | null
  /** The quote that was accepted. */
  sourceRefs?: { kind: string; id: string; number?: string | null }[]
  acknowledgedAt?: string | null
  linkedDeliveryNoteId?: string | null
  archivedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    orderConfirmations: InState<typeof orderConfirmations>
  }
}

const fields = { currency: 'text', notes: 'text', customerReference: 'text' } as const

export const orderConfirmations = recordList<OrderConfirmation>('orderConfirmations', {
  isLong: true,
  keepsDeleted: true,
  isSensitive: true,
  ...paperLocks<OrderConfirmation>({
    contents: [
      'customerSnapshot',
      'lineItems',
      'taxTreatment',
      'intraCommunityKind',
      'currency',
      'globalDiscount',
      'subtotal',
      'taxAmount',
      'total',
      'customerReference',
      'notes',
      'issueDate',
      'leistungsdatumStart',
      'leistungsdatumEnd',
    ],
    issued: ['orderConfirmationNumber'],
  }),
  bookkeeping: ['position', 'lineNet', 'subtotal', 'taxAmount', 'total'],
  recount: (merged) => ((merged.status ?? 'draft') === 'draft' ? recountLines(merged) : merged),
  texts: { customerReference: 'line' },
  refersTo: {
    gearId: 'ownedGear',
    lineId: null,
    companyId: 'companies',
    contactId: 'contacts',
    productId: 'products',
    timeEntryIds: 'timeEntries',
    linkedProjectId: 'projects',
    linkedDeliveryNoteId: 'deliveryNotes',
    userId: null,
  },
  read: (stored) =>
    withFields(withShapes(stored, fields), {
      ...(stored.lineItems && { lineItems: rowsOf<OrderLine>(stored.lineItems) }),
    }),
})
