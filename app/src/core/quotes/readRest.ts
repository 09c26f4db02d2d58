import type { Quote } from '@/data/records/customerQuotes'
import { loadBillingRecords, restOfOrder, withoutAdded } from '../invoices'
import { isForOtherJob } from './daysOfOrder'

/** What other invoices have left of an order; nothing where that is all of it, or none. */
export async function readRest(quote: Quote): Promise<Quote | undefined> {
  // Of another shoot of the project they have billed none.
  if (isForOtherJob(quote)) return undefined
  const records = await loadBillingRecords()
  const { order, invoices } = withoutAdded(quote, records.invoices)
  return restOfOrder(order, { ...records, invoices })
}
