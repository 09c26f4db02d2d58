/*
 * Sets up one number queue over the invoices' own database; sharing it makes overlapping drains
 * run one after another.
 */
import { storageNames } from '@/shared/services/storageNames'
import { createNumberQueue } from './numberQueue'

export type { QueuedPaper as InvoiceQueueEntry } from './numberQueue'

const queue = createNumberQueue(storageNames.databases.invoiceQueue)

export const invoiceQueueService = {
  enqueueInvoice: queue.add,
  listEntries: queue.list,
  removeEntry: queue.remove,
}

export const drainInvoiceQueue = queue.drain
