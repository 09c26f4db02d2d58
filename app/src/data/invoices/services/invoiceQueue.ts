import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'

/** Says that an invoice waits for its number. What it holds stands in its own record, frozen. */
export interface InvoiceQueueEntry {
  /** The id of the invoice. */
  tempId: string
  /** Of the number, whenever it is issued. */
  year: number
  queuedAt: string
}

interface QueueSchema extends DBSchema {
  entries: { key: string; value: InvoiceQueueEntry }
}

const database = createDatabase<QueueSchema>(storageNames.databases.invoiceQueue, 1, (opened) => {
  opened.createObjectStore('entries', { keyPath: 'tempId' })
})

/** Of this device alone, so that a start need not load all invoices to see whether one waits. */
export const invoiceQueueService = {
  async enqueueInvoice(entry: InvoiceQueueEntry): Promise<void> {
    await (await database.open()).put('entries', entry)
  },
  async listEntries(): Promise<InvoiceQueueEntry[]> {
    const entries = await (await database.open()).getAll('entries')
    return entries.sort((one, other) => one.queuedAt.localeCompare(other.queuedAt))
  },
  async removeEntry(tempId: string): Promise<void> {
    await (await database.open()).delete('entries', tempId)
  },
}

interface DrainOptions {
  /** Gets an invoice its number and stores both. An error with the code "OFFLINE" ends the run. */
  issue: (entry: InvoiceQueueEntry) => Promise<void>
  /** For an invoice that waits no longer: it must get no number. */
  shouldSkip?: (entry: InvoiceQueueEntry) => boolean | Promise<boolean>
  onFailure?: (entry: InvoiceQueueEntry, error: unknown) => void
}

interface DrainResult {
  succeeded: number
  failed: number
  skipped: number
}

let running: Promise<DrainResult> | null = null

/**
 * Gives all that wait their numbers, one after the other in the order in which people finalised them. An entry goes only
 * after its invoice is stored with its number: until then each start tries again, and gets the same one.
 */
export function drainInvoiceQueue(options: DrainOptions): Promise<DrainResult> {
  running ??= drain(options).finally(() => {
    running = null
  })
  return running
}

async function drain({ issue, shouldSkip, onFailure }: DrainOptions): Promise<DrainResult> {
  const result: DrainResult = { succeeded: 0, failed: 0, skipped: 0 }
  for (const entry of await invoiceQueueService.listEntries()) {
    try {
      const isSkipped = (await shouldSkip?.(entry)) === true
      if (!isSkipped) await issue(entry)
      await invoiceQueueService.removeEntry(entry.tempId)
      result[isSkipped ? 'skipped' : 'succeeded'] += 1
    } catch (error) {
      result.failed += 1
      onFailure?.(entry, error)
      if ((error as { code?: string } | null)?.code === 'OFFLINE') break
    }
  }
  return result
}
