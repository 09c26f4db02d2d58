import { isIssued } from '@/data/invoices'
import { sealOf } from '@/data/invoices/services/sealOf'
import { type Invoice, invoices, sealedFields } from '@/data/records/invoices'
import { syncEngine } from '@/data/sync'
import { reportWarn } from '@/shared/services/logger'
import { isEqual } from '@/shared/utils/difference'
import { getRecord, receivedRecords, subscribeToChanges } from '../records'
import { type NumberPorts, needRegister } from './invoiceNumbers'

interface Arrival {
  before: Invoice | undefined
  after: Invoice
}

const isTouched = ({ before, after }: Arrival) =>
  isIssued(after) && (!before || sealedFields.some((field) => !isEqual(before[field], after[field])))

/** Old invoices may forget whose they were, and then no longer say what was sealed. */
const isForgotten = (invoice: Invoice) => !invoices.isLocked?.(invoice, 'customerSnapshot')

const closedPart = (invoice: Invoice): Partial<Invoice> =>
  Object.fromEntries(['invoiceNumber' as const, ...sealedFields].map((field) => [field, invoice[field]]))

/**
 * The server can't read invoices, so it can't tell who changes one that has its number. Each device compares what arrives
 * with the seal. Where it has the right one it keeps that, and sends it back.
 */
export function watchSeals(
  ports: NumberPorts,
  /** Says whether the right one stands again; without it people have to look at their own copy. */
  onAltered: (invoice: Invoice, isRestored: boolean) => void,
): () => void {
  async function check(arrivals: readonly Arrival[]) {
    const seals = await (await needRegister(ports)).readSeals(arrivals.map(({ after }) => after.id))
    for (const { before, after } of arrivals) {
      const seal = seals.get(after.id)
      if (!seal || seal === (await sealOf(after)) || isForgotten(after)) continue
      const isOurs = !!before && isIssued(before) && seal === (await sealOf(before))
      const current = getRecord(invoices, after.id)
      if (isOurs && current) {
        const restored: Invoice = { ...current, ...closedPart(before) }
        // This must not be an edit: those of closed invoices are refused.
        receivedRecords.commit([{ key: invoices.key, id: after.id, before: current, after: restored }])
        await syncEngine.enqueueChange(invoices.key, after.id)
      }
      onAltered(after, isOurs)
    }
  }
  return subscribeToChanges((changes, { received }) => {
    const arrivals = received
      ? changes.flatMap(({ key, before, after }) =>
          key === invoices.key && after ? [{ before, after } as Arrival] : [],
        )
      : []
    const touched = arrivals.filter(isTouched)
    if (touched.length) {
      check(touched).catch((error: unknown) =>
        reportWarn({ message: 'Received invoices could not be compared', error, source: 'watchSeals' }),
      )
    }
  })
}
