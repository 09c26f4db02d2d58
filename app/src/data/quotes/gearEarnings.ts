import { roundMoney } from '@common/money'
import { discountedNets } from '@common/sales/totals'
import { inEuros } from '@/data/invoices'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { GearSet } from '@/data/records/gearSets'
import type { Invoice } from '@/data/records/invoices'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { stableId } from '@/shared/utils/stableId'

type GearRef = NonNullable<QuoteLineItem['gearRef']>

/** A set earns for its members, each unit the same. */
function sharesOf({ kind, id }: GearRef, sets: readonly GearSet[]): [gearId: string, share: number][] {
  if (kind === 'ownedGear') return [[id, 1]]
  const items = sets.find((set) => set.id === id)?.items ?? []
  const units = items.reduce((sum, { quantity = 1 }) => sum + quantity, 0)
  return items.map(({ owned_gear_id, quantity = 1 }) => [owned_gear_id, quantity / units])
}

/** The quote from which an invoice was made. */
export const quoteIdOf = ({ sourceRefs = [] }: Pick<Invoice, 'sourceRefs'>): string | undefined =>
  sourceRefs.find(({ kind }) => kind === 'quote')?.id

/** Whether own gear may have earned something with the invoice: by a quote, or from the list of a project. */
export const mayPayGear = (invoice: Pick<Invoice, 'sourceRefs' | 'lineItems'>): boolean =>
  !!quoteIdOf(invoice) || !!invoice.lineItems?.some(({ sourceRef }) => sourceRef?.kind === 'gear')

/**
 * What own gear has earned with an invoice, net, as events of that gear. Until the invoice is paid, and once it
 * was cancelled, that is nothing.
 */
export function gearEarningsOf(
  invoice: Invoice,
  quote: Pick<Quote, 'lineItems'> | undefined,
  sets: readonly GearSet[],
  /** The own gear behind the rows of the project, by their ids. */
  gearOfRows: ReadonlyMap<string, readonly string[]> = new Map(),
): OwnedGearTimelineEvent[] {
  const { id, status, deleted, isStorno, isCreditNote, lineItems = [], linkedProjectId } = invoice
  if (status !== 'paid' || deleted || isStorno || isCreditNote) return []
  const refs = new Map(quote?.lineItems?.map((line) => [line.id, line.gearRef]))
  const nets = discountedNets(invoice)
  const earned = new Map<string, number>()
  for (const [index, line] of lineItems.entries()) {
    const ref = refs.get(line.id)
    const ofRow = (line.sourceRef?.kind === 'gear' && gearOfRows.get(line.sourceRef.id)) || []
    const shares = ref ? sharesOf(ref, sets) : ofRow.map((id) => [id, 1 / ofRow.length] as const)
    for (const [gearId, share] of shares)
      earned.set(gearId, (earned.get(gearId) ?? 0) + (nets[index] ?? 0) * share)
  }
  const start = invoice.leistungsdatumStart || invoice.invoiceDate || ''
  return [...earned].map(([gearId, net]) => ({
    // All devices give the same id, so that the earning is there once.
    id: stableId(`earned ${id} ${gearId}`),
    invoice_id: id,
    owned_gear_id: gearId,
    project_id: linkedProjectId ?? null,
    event_type: 'project_use',
    start_date: start,
    end_date: invoice.leistungsdatumEnd || start,
    revenue: inEuros(roundMoney(net), invoice),
  }))
}
