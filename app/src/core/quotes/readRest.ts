import type { Quote } from '@/data/records/customerQuotes'
import { loadBillingRecords, restOfOrder } from '../invoices'
import { isForOtherJob } from './daysOfOrder'

/** What other invoices have left of an order; nothing where that is all of it, or none. */
export const readRest = async (order: Quote): Promise<Quote | undefined> =>
  // Of another shoot of the project they have billed none.
  isForOtherJob(order) ? undefined : restOfOrder(order, await loadBillingRecords())
