import { rowsOf, withFields, withShapes } from '@/shared/utils/shape'
import { paperLocks } from '../paperLocks'
import { type InState, recordList } from '../recordKind'
import type { CustomerSnapshot } from './invoices'

export type DeliveryNoteStatus =
  'draft' | 'pending' | 'sent' | 'delivered' | 'returned' | 'cancelled' | 'superseded'

export interface DeliveryLine {
  id: string
  sourceLineItemId?: string | null
  description?: string
  orderedQuantity?: number
  actualQuantityDelivered?: number
  /** What was delivered in place of the line. */
  substitutionNote?: string | null
  serialNumber?: string | null
  assetTag?: string | null
}

/** What a customer was handed, without prices. The notes of sub-rentals are others: they stand in their rental. */
export interface DeliveryNote {
  id: string
  userId?: string
  /** Missing means the default company. */
  companyId?: string
  kind?: 'deliveryNote'
  /** "LS-2026-0001"; a draft has no number yet. */
  deliveryNoteNumber?: string | null
  numberRequestedAt?: string
  status?: DeliveryNoteStatus
  customerSnapshot?: CustomerSnapshot
  lineItems?: DeliveryLine[]
  /** The order confirmation or quote from which the note was made. */
  sourceRefs?: { kind: string; id: string; number?: string | null }[]
  linkedProjectId?: string | null
  linkedOrderConfirmationId?: string | null
  customerReference?: string | null
  /** ISO 8601, like all times here. */
  deliveredAt?: string | null
  signedBy?: string | null
  signatureStoragePath?: string | null
  rentalCheckOutAt?: string | null
  rentalCheckInAt?: string | null
  rentalReturnState?: readonly unknown[] | null
  linkedDamageReportIds?: string[]
  currency?: string
  notes?: string | null
  archivedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    deliveryNotes: InState<typeof deliveryNotes>
  }
}

const fields = { notes: 'text', customerReference: 'text', linkedDamageReportIds: 'texts' } as const

export const deliveryNotes = recordList<DeliveryNote>('deliveryNotes', {
  isLong: true,
  keepsDeleted: true,
  isSensitive: true,
  ...paperLocks<DeliveryNote>({
    contents: ['customerSnapshot', 'lineItems', 'customerReference', 'currency', 'notes'],
    issued: ['deliveryNoteNumber'],
  }),
  texts: { customerReference: 'line', substitutionNote: 'line' },
  refersTo: {
    companyId: 'companies',
    contactId: 'contacts',
    linkedProjectId: 'projects',
    linkedOrderConfirmationId: 'orderConfirmations',
    linkedDamageReportIds: 'damageReports',
    sourceLineItemId: null,
    userId: null,
  },
  read: (stored) =>
    withFields(withShapes(stored, fields), {
      ...(stored.lineItems && { lineItems: rowsOf<DeliveryLine>(stored.lineItems) }),
    }),
})
