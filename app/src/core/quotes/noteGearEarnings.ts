import type { ProviderPricing } from '@/data/projects'
import { gearEarningsOf, mayPayGear, quoteIdOf } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { gearSets } from '@/data/records/gearSets'
import { type Invoice, invoices } from '@/data/records/invoices'
import { timelineEvents } from '@/data/records/timelineEvents'
import { readGearOf } from '../invoices'
import { getLoaded, getRecord, getRecords, inOneStep, loadRecords, updateRecords } from '../records'

/** The own gear behind each row of a project. */
const gearOfRows = (providers: readonly ProviderPricing[]): ReadonlyMap<string, readonly string[]> =>
  new Map(
    providers
      .filter(({ isOwn }) => isOwn)
      .flatMap(({ lineItems }) => lineItems.map(({ id, ownedIds }) => [id, ownedIds] as const)),
  )

/** Notes at own gear what it has earned with these invoices, and takes back what it no longer has. */
export async function noteGearEarnings(changed?: readonly Invoice[]): Promise<void> {
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  const ids = new Set((changed ?? getLoaded(invoices)).filter(mayPayGear).map(({ id }) => id))
  if (!ids.size) return
  const sets = getRecords(gearSets)
  const gearOf = readGearOf()
  const wanted = new Map(
    [...ids].flatMap((id) => {
      const invoice = getRecord(invoices, id)
      if (!invoice) return []
      const quote = getRecord(customerQuotes, quoteIdOf(invoice) ?? '')
      const events = gearEarningsOf(invoice, quote, sets, gearOfRows(gearOf(invoice.linkedProjectId ?? '')))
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
