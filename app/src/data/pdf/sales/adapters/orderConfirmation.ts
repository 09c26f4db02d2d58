/*
 * Maps an order confirmation to the payload that papers are composed from. The sums come from
 * pricesOf and the printed lines from pricedLine, both fed with the record's own lines, while
 * commonPayload adds sender, customer and project.
 */
import type { GlobalDiscount } from '@common/sales/totals'
import type { Paper } from '../../pdfDocument'
import type { ComposerPayload } from '../composerPayload'
import {
  commonPayload,
  pricedLine,
  pricesOf,
  type SalesLine,
  type SalesRecord,
  type SalesSource,
} from './salesRecord'

export interface OrderConfirmationRecord extends SalesRecord {
  orderConfirmationNumber?: string | null
  /**
   * Travels in the payload as invoice.dueAt.
   */
  validUntil?: string | null
  leistungsdatumStart?: string | null
  leistungsdatumEnd?: string | null
  taxRate?: number
  skonto?: ComposerPayload['skonto']
  /**
   * Goes into the sums whatever its type, but only a percentage is also passed on as
   * discountPercent: 5 percent gives 5, a fixed amount gives undefined.
   */
  globalDiscount?: GlobalDiscount | null
  lineItems?: SalesLine[]
}

export function orderConfirmationToComposerPayload(
  source: SalesSource<OrderConfirmationRecord>,
  paper: Pick<Paper, 't' | 'locale'>,
): ComposerPayload {
  const { record } = source
  // Serves as the rate of the paper and of lines that name none; a line with a rate of 0 keeps it.
  const { taxRate = 0 } = record
  return {
    kind: 'orderConfirmation',
    ...commonPayload(source),
    ...pricesOf(record, paper, source.seller?.countryCode),
    taxRate,
    skonto: record.skonto ?? null,
    discountPercent: record.globalDiscount?.type === 'percent' ? record.globalDiscount.value : undefined,
    invoice: {
      docKind: paper.t('invoice.pdf.orderConfirmation', 'Order confirmation'),
      invoiceNumber: record.orderConfirmationNumber ?? '',
      issuedAt: record.issueDate ?? record.createdAt ?? null,
      dueAt: record.validUntil ?? null,
      customerReference: record.customerReference ?? null,
      serviceStart: record.leistungsdatumStart ?? null,
      serviceEnd: record.leistungsdatumEnd ?? null,
    },
    lineItems: (record.lineItems ?? []).map((line) => pricedLine(line, taxRate)),
  }
}
