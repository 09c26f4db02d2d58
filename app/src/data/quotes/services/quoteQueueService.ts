import { createNumberQueue, type QueuedPaper } from '@/data/invoices/services/numberQueue'
import { storageNames } from '@/shared/services/storageNames'

/** The mail that goes with a quote. It names number and link, which are not known yet, in double braces. */
export interface QuoteLetter {
  to: string
  subject: string
  text: string
}

export interface QuoteQueueEntry extends QueuedPaper {
  letter?: QuoteLetter | undefined
}

/** Quotes that somebody has sent from this device and that have not left it yet. */
export const quoteQueueService = createNumberQueue<QuoteQueueEntry>(storageNames.databases.quoteQueue)
