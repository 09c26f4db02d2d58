/*
 * Turns a delivery note into the payload that papers are composed from. Sender and customer come
 * from commonPayload, all sums are set to zero, and deliveryLine settles for each line what was
 * ordered and what was handed over.
 */
import type { Paper } from '../../pdfDocument'
import type { ComposerLine, ComposerPayload } from '../composerPayload'
import { commonPayload, type SalesRecord, type SalesSource } from './salesRecord'

export interface DeliveryLine {
  description?: string
  unit?: string
  quantity?: number
  orderedQuantity?: number
  /**
   * Wins over deliveredQuantity where both are set. A stored 0 is kept, so a line of which nothing
   * arrived doesn't fall back to the ordered quantity.
   */
  actualQuantityDelivered?: number
  deliveredQuantity?: number
  substitutionNote?: string
  kind?: string
}

export interface DeliveryNoteRecord extends SalesRecord {
  deliveryNoteNumber?: string | null
  deliveredAt?: string | null
  lineItems?: DeliveryLine[]
}

function deliveryLine({ description = '', unit, kind = 'regular', ...line }: DeliveryLine): ComposerLine {
  // Also the last fallback for the delivered quantity: a line with only quantity 10 counts as 10
  // ordered and 10 delivered, and deliveredQuantity 8 turns that into 10 and 8.
  const orderedQuantity = line.orderedQuantity ?? line.quantity ?? 0
  return {
    description,
    unit,
    kind,
    orderedQuantity,
    quantity: orderedQuantity,
    lineNet: 0,
    actualQuantityDelivered: line.actualQuantityDelivered ?? line.deliveredQuantity ?? orderedQuantity,
    substitutionNote: line.substitutionNote ?? '',
  }
}

/** A delivery note says what was handed over, and names no prices. */
export function deliveryNoteToComposerPayload(
  source: SalesSource<DeliveryNoteRecord>,
  { t }: Pick<Paper, 't'>,
): ComposerPayload {
  const { record } = source
  // Fills both ends of the service period, which is therefore a single moment or null twice.
  const deliveredAt = record.deliveredAt ?? null
  return {
    kind: 'deliveryNote',
    ...commonPayload(source),
    subtotal: 0,
    taxAmount: 0,
    total: 0,
    taxRate: 0,
    skonto: null,
    invoice: {
      docKind: t('invoice.pdf.deliveryNote', 'Delivery note'),
      invoiceNumber: record.deliveryNoteNumber ?? '',
      issuedAt: record.issueDate ?? record.createdAt ?? null,
      customerReference: record.customerReference ?? null,
      serviceStart: deliveredAt,
      serviceEnd: deliveredAt,
    },
    lineItems: (record.lineItems ?? []).map(deliveryLine),
  }
}
