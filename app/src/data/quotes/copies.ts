import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { stableId } from '@/shared/utils/stableId'
import { orderedLines } from './quoteLines'
import { withQuoteTotals } from './quoteRecord'

const contents = [
  'companyId',
  'language',
  'currency',
  'customerId',
  'customerSnapshot',
  'projectId',
  'poNumber',
  'publicNotes',
  'notes',
  'bindingMode',
  'contractType',
  'displayMode',
  'taxTreatment',
  'intraCommunityKind',
  'markupPercent',
  'globalDiscount',
  'deposit',
  'lineItems',
  'crewLines',
  'sourceRefs',
  'leistungsdatumStart',
  'leistungsdatumEnd',
  'agbAttachmentId',
] as const

/** What a quote says, without all that happened to it. Its terms are for any days and rates again. */
export const quoteContents = (quote: Quote): Partial<Quote> => ({
  ...Object.fromEntries(
    contents.filter((field) => quote[field] !== undefined).map((field) => [field, quote[field]]),
  ),
  ...(quote.writtenTermsId && { agbAttachmentId: quote.writtenTermsId }),
})

/** The line with the opposite amount. */
const negated = (line: QuoteLineItem): QuoteLineItem => ({
  ...line,
  unitPrice: 0 - (line.unitPrice ?? 0),
})

/** The quote that takes another one back, still without its number. Each device writes the same one. */
export function buildQuoteStorno(quote: Quote): Quote {
  const { crewLines: _, notes: __, deposit: ___, ...said } = quoteContents(quote)
  const { quoteNumber = '', language, agbAttachmentId } = quote
  // Once accepted, it is worth what the customer chose.
  const taken = quote.acceptedAt ? orderedLines(quote) : (quote.lineItems ?? [])
  return withQuoteTotals({
    ...said,
    ...(agbAttachmentId !== undefined && { agbAttachmentId }),
    id: stableId(`quote ${quote.id} storno`),
    ...(quote.ownerUid && { ownerUid: quote.ownerUid }),
    status: 'superseded',
    publicNotes:
      language === 'en'
        ? `This cancels our quote ${quoteNumber}.`
        : `Hiermit stornieren wir unser Angebot ${quoteNumber}.`,
    lineItems: taken.map(negated),
    cancelsQuoteId: quote.id,
  })
}
