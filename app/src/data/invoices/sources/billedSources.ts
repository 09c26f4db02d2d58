import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'

const keysOf = ({ sourceRef, timeEntryIds = [] }: InvoiceLineItem): string[] => [
  ...(sourceRef && sourceRef.kind !== 'timesheet' ? [`${sourceRef.kind}:${sourceRef.id}`] : []),
  ...timeEntryIds.map((id) => `timeEntry:${id}`),
]

const isBilling = ({ deleted, status, isStorno, isCreditNote }: Invoice): boolean =>
  !deleted && status !== 'cancelled' && !isStorno && !isCreditNote

/** What stands on an invoice already, such as "gear:<id>" or "timeEntry:<id>", with the first one that has it. */
export function findBilledSources(invoices: readonly Invoice[]): ReadonlyMap<string, Invoice> {
  const billed = new Map<string, Invoice>()
  for (const invoice of invoices) {
    if (!isBilling(invoice)) continue
    for (const key of (invoice.lineItems ?? []).flatMap(keysOf))
      if (!billed.has(key)) billed.set(key, invoice)
  }
  return billed
}
