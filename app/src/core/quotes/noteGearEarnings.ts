import { gearSharesOf } from '@/data/analytics'
import { isIssued } from '@/data/invoices'
import type { ProviderPricing } from '@/data/projects'
import { type GearShares, gearEarningsOf, mayPayGear, quoteIdOf } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { gearSets } from '@/data/records/gearSets'
import { type Invoice, invoices } from '@/data/records/invoices'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timelineEvents } from '@/data/records/timelineEvents'
import { readGearOf } from '../invoices'
import { getLoaded, getRecord, getRecords, inOneStep, loadRecords, updateRecords } from '../records'

/**
 * The own gear behind a row of a project, or behind the sub-rental that lends it to one. Any other sub-rental counts by
 * itself, as it was agreed.
 */
function createGearFinder(providers: readonly ProviderPricing[]) {
  const rows = new Map(
    providers
      .filter(({ isOwn }) => isOwn)
      .flatMap(({ lineItems }) => lineItems.map(({ id, ownedIds }) => [id, ownedIds] as const)),
  )
  return ({ kind, id }: { kind: string; id: string }): GearShares => {
    const owned = (kind === 'gear' && rows.get(id)) || []
    const rental = kind === 'subrental' ? getRecord(rentalTransactions, id) : undefined
    return rental?.linked_project_id ? [...gearSharesOf(rental)] : owned.map((own) => [own, 1 / owned.length])
  }
}

/** Notes at own gear what it has earned with these invoices, and takes back what it no longer has. */
export async function noteGearEarnings(changed?: readonly Invoice[]): Promise<void> {
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  const books = getLoaded(invoices)
  const credited = (changed ?? []).flatMap(
    ({ creditsInvoiceId }) => getRecord(invoices, creditsInvoiceId ?? '') ?? [],
  )
  const ids = new Set([...(changed ?? books), ...credited].filter(mayPayGear).map(({ id }) => id))
  if (!ids.size) return
  const creditNotes = books.filter((invoice) => invoice.isCreditNote && isIssued(invoice))
  const sets = getRecords(gearSets)
  const gearOf = readGearOf()
  const wanted = new Map(
    [...ids].flatMap((id) => {
      const invoice = getRecord(invoices, id)
      if (!invoice) return []
      const quote = getRecord(customerQuotes, quoteIdOf(invoice) ?? '')
      const rental = getRecord(rentalTransactions, invoice.linkedSubrentalId ?? '')
      const linkedProjectId = invoice.linkedProjectId || rental?.linked_project_id
      const jobs = new Set([
        linkedProjectId,
        ...(invoice.lineItems ?? []).map((line) => line.linkedProjectId),
      ])
      const gearOfSource = createGearFinder([...jobs].flatMap((job) => gearOf(job ?? '')))
      const events = gearEarningsOf({ ...invoice, linkedProjectId }, quote, sets, gearOfSource, creditNotes)
      return events.map((event) => [event.id, event] as const)
    }),
  )
  inOneStep(
    () =>
      updateRecords(timelineEvents, (events) => {
        const kept = events.filter(({ id, invoice_id }) => !ids.has(invoice_id ?? '') || wanted.has(id))
        const known = new Map(kept.map((event) => [event.id, event]))
        const isNew = ({ id, revenue }: (typeof kept)[number]) => known.get(id)?.revenue !== revenue
        const fresh = [...wanted.values()].filter(isNew)
        if (!fresh.length && kept.length === events.length) return events
        const replaced = new Set(fresh.map(({ id }) => id))
        return [...kept.filter(({ id }) => !replaced.has(id)), ...fresh]
      }),
    { isAutomatic: true },
  )
}
