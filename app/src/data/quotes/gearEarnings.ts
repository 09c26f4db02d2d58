import { roundMoney } from '@common/money'
import { amountIn, creditableLines, isSettledByCredit, openAmountOf } from '@/data/invoices'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { GearSet } from '@/data/records/gearSets'
import type { Invoice, RentedItem } from '@/data/records/invoices'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { getUserCurrency } from '@/shared/utils/currency'
import { stableId } from '@/shared/utils/stableId'

type GearRef = NonNullable<QuoteLineItem['gearRef']>

/** A set earns for its members, each unit the same. */
function sharesOf({ kind, id }: GearRef, sets: readonly GearSet[]): GearShares {
  if (kind === 'ownedGear') return [[id, 1]]
  const items = sets.find((set) => set.id === id)?.items ?? []
  const units = items.reduce((sum, { quantity = 1 }) => sum + quantity, 0)
  return items.map(({ owned_gear_id, quantity = 1 }) => [owned_gear_id, quantity / units])
}

/** The quote from which an invoice was made. */
export const quoteIdOf = ({ sourceRefs = [] }: Pick<Invoice, 'sourceRefs'>): string | undefined =>
  sourceRefs.find(({ kind }) => kind === 'quote')?.id

/** Whether own gear may have earned something with the invoice: by a quote, from the list of a project, or its sub-rental. */
export const mayPayGear = (invoice: Pick<Invoice, 'sourceRefs' | 'lineItems'>): boolean =>
  !!quoteIdOf(invoice) ||
  !!invoice.lineItems?.some(({ sourceRef }) => ['gear', 'subrental'].includes(sourceRef?.kind ?? ''))

/** So much of a line's price is that of each own item. */
export type GearShares = readonly (readonly [gearId: string, share: number])[]

const ownItemOf = ({ gearId }: RentedItem): GearShares => (gearId ? [[gearId, 1]] : [])

/**
 * What own gear has earned with an invoice, net, as events of that gear. Until the invoice is paid, and once it
 * was cancelled, that is nothing.
 */
export function gearEarningsOf(
  invoice: Invoice,
  quote: Pick<Quote, 'lineItems'> | undefined,
  sets: readonly GearSet[],
  /** The own gear behind what a line may come from. */
  gearOfSource: (source: { kind: string; id: string }) => GearShares,
  /** Credit notes take back what was earned. */
  creditNotes: readonly Invoice[] = [],
): OwnedGearTimelineEvent[] {
  const { id, status, deleted, isStorno, isCreditNote, lineItems = [], linkedProjectId } = invoice
  if (deleted || isStorno || isCreditNote) return []
  // A payment that came short closes its invoice with a credit note, and leaves the status as it was.
  const isPaid = status === 'paid'
  if (!isPaid && !isSettledByCredit(invoice, openAmountOf(invoice, creditNotes))) return []
  const sold = new Map(quote?.lineItems?.map((line) => [line.id, line]))
  const left = creditableLines(invoice, creditNotes)
  const earned = new Map<string, number>()
  for (const [index, line] of lineItems.entries()) {
    const { gearRef, sourceRef = line.sourceRef, rentedItem = line.rentedItem } = sold.get(line.id) ?? {}
    const shares = gearRef ? sharesOf(gearRef, sets) : sourceRef ? gearOfSource(sourceRef) : []
    // Older lines don't say which gear of a sub-rental they bill: all of it shares their price.
    const isNamed = !gearRef && !!rentedItem && shares.length > 0
    for (const [gearId, share] of isNamed ? ownItemOf(rentedItem) : shares)
      earned.set(gearId, (earned.get(gearId) ?? 0) + (left[index]?.net ?? 0) * share)
  }
  const start = invoice.leistungsdatumStart || invoice.invoiceDate || ''
  // Of an invoice that was credited whole nothing is left.
  const paidFor = [...earned].filter(([, net]) => isPaid || roundMoney(net))
  return paidFor.map(([gearId, net]) => ({
    // All devices give the same id, so that the earning is there once.
    id: stableId(`earned ${id} ${gearId}`),
    invoice_id: id,
    owned_gear_id: gearId,
    project_id: linkedProjectId ?? null,
    event_type: 'project_use',
    start_date: start,
    end_date: invoice.leistungsdatumEnd || start,
    revenue: amountIn(getUserCurrency(), roundMoney(net), invoice),
  }))
}
