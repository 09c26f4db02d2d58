import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import type { EntityRecord } from '@/types'
import { consumeInvoicePermit } from './removalPermits'

/** Reads the stored records of a collection that a save is about to touch. */
export type ReadStored = (collection: string, reason?: string) => Promise<unknown>

interface LossGuard {
  collection: string
  source: string
  /** Whether bookkeeping rules forbid to lose this record. */
  isBinding: (record: EntityRecord) => boolean
  isPermitted: (id: string) => boolean
  numberOf: (record: EntityRecord) => unknown
  describe: (count: number, numbers: string) => string
  announce: (records: EntityRecord[]) => void
}

const staleTab = 'merged back. Likely a stale-tab overwrite.'
const openStatuses = new Set<unknown>([undefined, null, '', 'draft', 'pending'])
const isFinalizedInvoice = ({ status }: EntityRecord): boolean => !openStatuses.has(status)

const invoiceGuard: LossGuard = {
  collection: 'invoices',
  source: 'finalizedInvoiceGuard',
  isBinding: isFinalizedInvoice,
  isPermitted: consumeInvoicePermit,
  numberOf: ({ invoiceNumber }) => invoiceNumber,
  describe: (count, numbers) =>
    `GoBD invoice guard: save payload was missing ${count} finalized invoice(s) present in storage (${numbers}) — ${staleTab}`,
  announce: (invoices) => eventBus.publish('gobd:invoices-resurrected', { invoices }),
}

const cashBookGuard: LossGuard = {
  collection: 'cashBookEntries',
  source: 'finalizedInvoiceGuard.cashBook',
  // Older entries have only `festgeschrieben`.
  isBinding: ({ immutableSince, festgeschrieben }) => !!immutableSince || festgeschrieben === true,
  isPermitted: () => false,
  numberOf: ({ belegNr, id }) => belegNr || id,
  describe: (count, numbers) =>
    `GoBD cash-book guard: save payload was missing ${count} festgeschriebene entry/entries present in storage (${numbers}) — ${staleTab}`,
  announce: (entries) => eventBus.publish('gobd:cashbook-resurrected', { entries }),
}

/** The list to save with the binding records that it lacks, or null when it lacks none. Never blocks a save. */
async function guardRecords(
  guard: LossGuard,
  records: unknown,
  reason: string,
  readStored: ReadStored,
): Promise<EntityRecord[] | null> {
  try {
    const stored = await readStored(guard.collection, reason)
    if (!Array.isArray(stored)) return null
    const list = Array.isArray(records) ? (records as EntityRecord[]) : []
    const ids = new Set(list.map((record) => record?.id))
    const missing = stored.filter(
      (record): record is EntityRecord =>
        isRecord(record) &&
        !ids.has(record.id as string) &&
        guard.isBinding(record as EntityRecord) &&
        !guard.isPermitted(record.id as string),
    )
    if (!missing.length) return null
    const numbers = missing.map(guard.numberOf).join(', ')
    reportError({ message: guard.describe(missing.length, numbers), source: guard.source })
    guard.announce(missing)
    return [...list, ...missing]
  } catch (error) {
    reportError({ message: 'A save guard failed; the save goes on without it', error, source: guard.source })
    return null
  }
}

export const guardFinalizedInvoices = (invoices: unknown, reason: string, readStored: ReadStored) =>
  guardRecords(invoiceGuard, invoices, reason, readStored)

export const guardCashBookEntries = (entries: unknown, reason: string, readStored: ReadStored) =>
  guardRecords(cashBookGuard, entries, reason, readStored)
