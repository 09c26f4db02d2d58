import type { Issuer } from '@/data/companies'
import { withTax } from '@/data/invoices'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { QuoteTemplateContents } from '@/data/records/quoteTemplates'
import { generateId } from '@/shared/utils/generateId'
import { quoteContents } from './copies'
import { dayBeforeWork } from './dayBeforeWork'

/** Own gear and people are the same on each job. A project, a timesheet or a sub-rental would count as billed again. */
const lasting = ['ownedGear', 'gearSet', 'crew', 'perDiem']

function withoutJob(line: QuoteLineItem): QuoteLineItem {
  const { timeEntryIds: _, timeEntryPay: __, rentedItem: ___, sourceRef, ...rest } = line
  return sourceRef && lasting.includes(sourceRef.kind) ? { ...rest, sourceRef } : rest
}

const ofJob: readonly string[] = [
  'companyId',
  'customerId',
  'customerSnapshot',
  'projectId',
  'poNumber',
  'leistungsdatumStart',
  'leistungsdatumEnd',
  'sourceRefs',
] satisfies (keyof Quote)[]

/** What a quote says for any customer and any job. */
export const templateContents = (quote: Quote): QuoteTemplateContents => ({
  ...Object.fromEntries(Object.entries(quoteContents(quote)).filter(([field]) => !ofJob.includes(field))),
  lineItems: (quote.lineItems ?? []).map(withoutJob),
})

/**
 * A template for a draft that may have its customer already, whose language and prices stay. The tax is that of the draft:
 * the one in the template was right for another customer, or another year.
 */
export function contentsFor(
  quote: Partial<Quote>,
  template: QuoteTemplateContents,
  issuer: Pick<Issuer, 'taxRate' | 'taxTreatment'>,
): Partial<Quote> {
  const { customerSnapshot, language = 'de', displayMode = 'net', taxTreatment = issuer.taxTreatment } = quote
  const { deposit, taxTreatment: former, intraCommunityKind: _, ...said } = template
  const lacksRates = former === 'kleinunternehmer' && taxTreatment === 'standard'
  const { lineItems = [] } = lacksRates ? withTax(template, issuer) : template
  const contents = {
    ...said,
    taxTreatment,
    // Orders that share the id of a line are about one job.
    lineItems: lineItems.map((line) => ({ ...line, id: generateId() })),
    // The day in the template is that of another job.
    ...(deposit && { deposit: { ...deposit, dueDate: dayBeforeWork(quote) } }),
  }
  if (customerSnapshot?.name) return { ...contents, language, displayMode }
  return {
    ...contents,
    ...(contents.language && {
      customerSnapshot: { ...customerSnapshot, customerLanguage: contents.language },
    }),
  }
}
