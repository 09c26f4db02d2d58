/*
 * Common ground of the adapters that turn sales records into composer payloads. An adapter spreads
 * commonPayload into its result, and one with prices adds the sums of pricesOf and maps its lines
 * through pricedLine. Sums and lines are worked out apart from each other: an alternative gets an
 * amount of its own in the table, but never enters the totals.
 */
import { exemptionNote } from '@common/sales/exemptionNote'
import { computeTotals, type GlobalDiscount, lineNet } from '@common/sales/totals'
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { CustomerSnapshot, InvoiceLineItem } from '@/data/records/invoices'
import type { Paper } from '../../pdfDocument'
import type { ComposerLine, ComposerPayload } from '../composerPayload'
import { customerOfPaper } from '../mapCustomerForComposer'

/** What every business paper is made with, beside its own record. */
export interface SalesSource<T> {
  record: T
  seller?: PaperSeller
  accentColor?: string | null
  /** Logo and signature as data addresses. */
  logo?: string | undefined
  signature?: string | undefined
  /**
   * Without a letter the payload gets no such key at all, rather than one that is undefined.
   */
  letter?: ComposerPayload['letter']
}

/** The fields that records of all papers share. */
export interface SalesRecord {
  customerSnapshot?: CustomerSnapshot
  customerReference?: string | null
  /**
   * An empty string counts as missing too and becomes EUR.
   */
  currency?: string
  taxTreatment?: string
  intraCommunityKind?: string | null
  linkedProjectName?: string | null
  issueDate?: string | null
  createdAt?: string | null
}

/**
 * The inherited kind is taken out and declared anew, because an interface can't widen a property
 * it extends.
 */
export interface SalesLine extends Omit<InvoiceLineItem, 'kind'> {
  kind?: string
  alternativeGroupId?: string | null
  articleNumber?: string
}

/**
 * The exemption note is asked for in one of two languages, so each locale but 'en' ends in German.
 */
export const languageOf = ({ locale }: Pick<Paper, 'locale'>) => (locale === 'en' ? 'en' : 'de')

/** Sender, customer and project, which all papers name alike. */
export const commonPayload = ({
  record,
  seller = {},
  accentColor,
  logo,
  signature,
  letter,
}: SalesSource<SalesRecord>) => ({
  currency: record.currency || 'EUR',
  profile: seller,
  customerSnapshot: customerOfPaper(record, record.customerSnapshot, seller),
  project: record.linkedProjectName ? { name: record.linkedProjectName } : null,
  ...(letter && { letter }),
  signature,
  branding: { accentColor: accentColor ?? null, logo },
})

/**
 * A line without a kind is a regular one and counts. Of a regular line at 100, an optional one at
 * 50 and an alternative at 80, only the first reaches computeTotals.
 */
const counts = ({ kind = 'regular' }: SalesLine) => kind !== 'alternative' && kind !== 'optional'

/** All sums of a paper with prices, and why it charges no tax. What the customer may still choose doesn't count. */
export function pricesOf(
  record: SalesRecord & { lineItems?: readonly SalesLine[]; globalDiscount?: GlobalDiscount | null },
  paper: Pick<Paper, 'locale'>,
  lawOf: string | undefined,
) {
  const {
    taxTreatment = 'standard',
    lineItems = [],
    globalDiscount,
    customerSnapshot,
    intraCommunityKind,
  } = record
  // The lines are filtered before the sums are made, so a global discount is worked out without
  // the optional and alternative ones as well.
  const { perRate, subtotal, taxAmount, total } = computeTotals({
    lineItems: lineItems.filter(counts),
    globalDiscount,
    taxTreatment,
  })
  // The exemption note gets the buyer's country from here and the seller's as lawOf. Without a
  // snapshot it is undefined and passed on as such.
  const buyerCountry = customerSnapshot?.countryCode
  return {
    subtotal,
    taxAmount,
    total,
    perRate: perRate.map(({ rate, basis, taxAmount: tax }) => ({ rate, net: basis, tax })),
    vatExemptionNote: exemptionNote(
      { taxTreatment, intraCommunityKind, buyerCountry, lawOf },
      languageOf(paper),
    ),
  }
}

/** A line of an offer or a confirmation. */
export function pricedLine(line: SalesLine, defaultRate: number): ComposerLine {
  // A missing quantity means one piece. The same value is handed to lineNet below, so that the
  // amount belongs to the quantity that is printed.
  const { description = '', quantity = 1, unitPrice = 0, unit, articleNumber, kind = 'regular' } = line
  return {
    description,
    quantity,
    unitPrice,
    unit,
    articleNumber,
    kind,
    taxRate: line.taxRate ?? defaultRate,
    lineNet: lineNet({ ...line, quantity }),
    lineDiscount: line.lineDiscountType
      ? { type: line.lineDiscountType, value: line.lineDiscountValue ?? 0 }
      : null,
    alternativeGroupId: line.alternativeGroupId ?? null,
    isAlternative: kind === 'alternative',
  }
}
