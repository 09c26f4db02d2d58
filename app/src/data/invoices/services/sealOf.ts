import { type Invoice, sealedFields } from '@/data/records/invoices'
import { computeHash } from '@/data/sync/rows/computeHash'

/** A hash of all that no longer changes in an invoice once it has its number. */
export const sealOf = (invoice: Invoice): Promise<string> =>
  computeHash(Object.fromEntries(sealedFields.map((field) => [field, invoice[field] ?? undefined])))
