import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { TimeEntryVersion } from '@/data/records/timeEntryVersions'

const keysOf = ({ sourceRef, timeEntryIds = [] }: InvoiceLineItem): string[] => [
  ...(sourceRef && sourceRef.kind !== 'timesheet' ? [`${sourceRef.kind}:${sourceRef.id}`] : []),
  ...timeEntryIds.map((id) => `timeEntry:${id}`),
]

const isBilling = ({ deleted, status, isStorno, isCreditNote }: Invoice): boolean =>
  !deleted && status !== 'cancelled' && !isStorno && !isCreditNote

/**
 * What stands on an invoice already, such as "gear:<id>" or "timeEntry:<id>", with the first one that has it. Days that
 * were noted twice are one by now: by their `versions` it is known which of them an invoice names.
 */
export function findBilledSources(
  invoices: readonly Invoice[],
  versions: readonly TimeEntryVersion[] = [],
): ReadonlyMap<string, Invoice> {
  const billed = new Map<string, Invoice>()
  for (const invoice of invoices) {
    if (!isBilling(invoice)) continue
    for (const key of (invoice.lineItems ?? []).flatMap(keysOf)) {
      if (!billed.has(key)) billed.set(key, invoice)
    }
  }
  for (const { reason, entryId, snapshotData } of versions) {
    const invoice = reason === 'joined' ? billed.get(`timeEntry:${snapshotData?.id}`) : undefined
    if (invoice && !billed.has(`timeEntry:${entryId}`)) billed.set(`timeEntry:${entryId}`, invoice)
  }
  return billed
}

/**
 * Finds another invoice that bills something of this one too, as where two devices have made one of the same days. What
 * comes again and again is meant to.
 */
export function findBilledTwice(
  invoice: Invoice,
  invoices: readonly Invoice[],
  versions?: readonly TimeEntryVersion[],
): Invoice | undefined {
  if (invoice.recurringScheduleId) return undefined
  const others = findBilledSources(
    invoices.filter(({ id }) => id !== invoice.id),
    versions,
  )
  const key = [...findBilledSources([invoice], versions).keys()].find((one) => others.has(one))
  return key ? others.get(key) : undefined
}
