import type { Quote } from '@/data/records/customerQuotes'

/** What a quote says, without all that happened to it. */
export function quoteContents(quote: Quote): Partial<Quote> {
  const { companyId, language, currency, customerId, customerSnapshot, projectId, poNumber } = quote
  const { publicNotes, notes, bindingMode, contractType, displayMode, taxTreatment, markupPercent } = quote
  const { globalDiscount, lineItems, crewLines, leistungsdatumStart, leistungsdatumEnd, sourceRefs } = quote
  const { agbAttachmentId } = quote
  const contents: Partial<Quote> = {
    ...{ companyId, language, currency, customerId, customerSnapshot, projectId, poNumber },
    ...{ publicNotes, notes, bindingMode, contractType, displayMode, taxTreatment, markupPercent },
    ...{ globalDiscount, lineItems, crewLines, leistungsdatumStart, leistungsdatumEnd, sourceRefs },
    agbAttachmentId,
  } as Partial<Quote>
  return Object.fromEntries(Object.entries(contents).filter(([, value]) => value !== undefined))
}
