import type { DunningReading } from '@/data/e-invoices'
import type { Invoice } from '@/data/records/invoices'
import { isNumber } from '@/shared/utils/plain'

export interface ExternalFields {
  invoiceNumber: string
  customerName: string
  customerEmail: string
  amountGross: number
  currency: string
  invoiceDate: string
  dueDate: string
  customerStreet?: string
  customerPostalCode?: string
  customerCity?: string
  customerCountryCode?: string
}

type Refusal = { ok: false; reason: string }
export type ExternalReading =
  | {
      ok: true
      source: 'e-invoice'
      format: string
      fields: ExternalFields
      /** Further invoices of the same file. */
      others?: readonly ExternalFields[]
    }
  | { ok: true; source: 'ai'; fields: ExternalFields }
  | Refusal

interface BillFile {
  bytes?: ArrayBuffer | Uint8Array
  file?: Blob
  mimeType?: string
}

interface Context {
  ai?: unknown
  ownerUid?: string | null
}

export interface BillReaders {
  parseEInvoice: (
    bytes: ArrayBuffer | Uint8Array,
    options: { mimeType?: string },
  ) => Promise<DunningReading | Refusal>
  /** Reads what is no e-invoice. */
  buildInvoiceDraft: (
    file: BillFile,
    context: Context,
  ) => Promise<{ ok: boolean; record?: Partial<Invoice>; error?: string }>
}

/** Another reader would find the same bill, and no invoice of ours in it. */
const finalReasons: readonly string[] = ['credit-note', 'not-ours']

const quietly = async <T>(work: () => Promise<T>): Promise<T | null> => {
  try {
    return await work()
  } catch {
    return null // The next reader may know more; without one the answer says that nothing was read.
  }
}

const fieldsOf = ({ customerSnapshot, ...record }: Partial<Invoice>): ExternalFields => ({
  invoiceNumber: record.invoiceNumber ?? '',
  customerName: customerSnapshot?.name ?? '',
  customerEmail: customerSnapshot?.email ?? '',
  amountGross: isNumber(record.total) ? Number(record.total) : 0,
  currency: record.currency || 'EUR',
  invoiceDate: record.invoiceDate ?? '',
  dueDate: record.dueDate ?? '',
})

/** Reads an invoice that another program wrote. It never throws: what went wrong is the reason. */
export async function readExternalInvoice(
  given: BillFile,
  context: Context,
  { parseEInvoice, buildInvoiceDraft }: BillReaders,
): Promise<ExternalReading> {
  const { bytes, file, mimeType } = given
  if (!bytes && !file) return { ok: false, reason: 'no-content' }
  if (bytes) {
    const answer = await quietly(() => parseEInvoice(bytes, { ...(mimeType && { mimeType }) }))
    if (answer?.ok) return { ...answer, source: 'e-invoice' }
    if (answer && finalReasons.includes(answer.reason)) return { ok: false, reason: answer.reason }
  }
  const draft = await quietly(() => buildInvoiceDraft(given, context))
  if (draft?.ok && draft.record) return { ok: true, source: 'ai', fields: fieldsOf(draft.record) }
  return { ok: false, reason: draft?.error || 'unreadable' }
}
