/*
 * Maps a quote to the payload that papers are composed from. Its lines keep a discount as an
 * object, so asSalesLine first spreads it into the flat fields that pricesOf and pricedLine work
 * with; sums and printed lines thus start from the same discount. mapQuoteLineForComposer then
 * lays the quote's own name, amount and group over the priced line.
 */
import type { GlobalDiscount } from '@common/sales/totals'
import type { Paper } from '../../pdfDocument'
import type { ComposerLine, ComposerPayload } from '../composerPayload'
import {
  commonPayload,
  pricedLine,
  pricesOf,
  type SalesLine,
  type SalesRecord,
  type SalesSource,
} from './salesRecord'

export interface QuoteLine extends SalesLine {
  name?: string
  /** The amount, where it was worked out before. */
  totalPrice?: number
  /**
   * Replaces the flat discount fields of the line when set. Any type but 'percent' counts as
   * absolute: a type of 'percent' with value 10 becomes lineDiscountType 'percent' and
   * lineDiscountValue 10.
   */
  lineDiscount?: { type: string; value: number } | null
  /**
   * Used before groupId, which only steps in when this is null or undefined.
   */
  group?: string | null
  groupId?: string | null
}

export interface QuoteRecord extends SalesRecord {
  quoteNumber?: string | null
  validUntil?: string | null
  /**
   * Takes the place of customerReference on the paper when it is set.
   */
  poNumber?: string | null
  leistungsdatumStart?: string | null
  leistungsdatumEnd?: string | null
  taxRate?: number
  globalDiscount?: GlobalDiscount | null
  lineItems?: QuoteLine[]
}

/** Quotes keep a discount in a field of its own. */
const asSalesLine = ({ lineDiscount, ...line }: QuoteLine): QuoteLine =>
  lineDiscount
    ? {
        ...line,
        lineDiscount,
        lineDiscountType: lineDiscount.type === 'percent' ? 'percent' : 'absolute',
        lineDiscountValue: lineDiscount.value,
      }
    : line

/**
 * Name and description are joined, and blank ones dropped first: 'Lamp' and '500 W' give 'Lamp —
 * 500 W', while 'Lamp' and a blank give just 'Lamp'. An amount in totalPrice wins over the
 * computed one, even if it is 0.
 */
export function mapQuoteLineForComposer(line: QuoteLine, defaultRate: number): ComposerLine {
  const priced = pricedLine(asSalesLine(line), defaultRate)
  return {
    ...priced,
    description: [line.name, line.description].filter((text) => text?.trim()).join(' — '),
    lineNet: line.totalPrice ?? priced.lineNet,
    group: line.group ?? line.groupId ?? null,
    lineDiscount: line.lineDiscount ?? null,
  }
}

export function quoteToComposerPayload(
  source: SalesSource<QuoteRecord>,
  paper: Pick<Paper, 't' | 'locale'>,
): ComposerPayload {
  const { record } = source
  const { taxRate = 0, lineItems = [], globalDiscount } = record
  return {
    kind: 'quote',
    ...commonPayload(source),
    ...pricesOf({ ...record, lineItems: lineItems.map(asSalesLine) }, paper, source.seller?.countryCode),
    taxRate,
    discountPercent: globalDiscount?.type === 'percent' ? globalDiscount.value : undefined,
    invoice: {
      docKind: paper.t('invoice.pdf.quote', 'Quote'),
      invoiceNumber: record.quoteNumber ?? '',
      issuedAt: record.issueDate ?? record.createdAt ?? null,
      dueAt: record.validUntil ?? null,
      customerReference: record.poNumber ?? record.customerReference ?? null,
      serviceStart: record.leistungsdatumStart ?? null,
      serviceEnd: record.leistungsdatumEnd ?? null,
    },
    lineItems: lineItems.map((line) => mapQuoteLineForComposer(line, taxRate)),
  }
}
