import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { toInvoiceLine } from '@common/sales/quotes'
import { computeTotals, discountedNets, type PricedLine } from '@common/sales/totals'
import { isIssued, isTakenBack } from '@/data/invoices'
import { setLineId } from '@/data/projects'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { Invoice, InvoiceLineItem, RentedItem } from '@/data/records/invoices'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { gearIdOf, linesOf, rentalDaysOf, rentedUnits } from '@/data/rental'
import type { Category, Project } from '@/types'
import { isOffered, isOrdered, isStanding } from './billable'
import { daysOfService, gearCountOf } from './gearCount'
import { quoteIdOf } from './gearEarnings'
import { orderedLines } from './quoteLines'

/**
 * What gear was sold for. Its quote has that price, and invoices for what came on top: the sub-rental counts what the gear
 * costs usually.
 */
export interface SoldRental {
  subtotal: number
  tax: number
  total: number
  currency: string
  /** The number of the quote, and of each such invoice. */
  number: string
}

/** What quotes say of a sub-rental. */
export interface RentalOnQuotes {
  /** The one that stands for it: an order before an offer, and of these the newest. */
  quote: Quote
  orders: readonly Quote[]
  /** Null before an order. */
  sold: SoldRental | null
}

/** A line of a quote has the id of the row, or of the set, that it was made from. */
const lineIdsOf = ({ id, items }: Category) =>
  items.flatMap((row) => (row._gearSetId ? [row.id, setLineId(id, row._gearSetId)] : row.id))

type IsMeant = (line: QuoteLineItem) => boolean

/** Tells which lines rent out what a project takes along: gear for single days has a sub-rental of its own. */
function gearOfProject(
  { linked_temp_category_id: categoryId }: RentalTransaction,
  { temporaryGear = [] }: Partial<Project>,
): IsMeant {
  if (!categoryId) {
    const others = new Set(temporaryGear.flatMap(lineIdsOf))
    return ({ id, gearRef }) => !!gearRef && !others.has(id)
  }
  const ids = new Set(temporaryGear.filter(({ id }) => id === categoryId).flatMap(lineIdsOf))
  // What others supply has a cost.
  return ({ id, rawCost }) => ids.has(id) && rawCost === undefined
}

interface Paper {
  number: string
  lines: readonly PricedLine[]
  /** Whether each of the lines is meant. */
  isMeant: readonly boolean[]
  terms: Pick<Quote, 'globalDiscount' | 'taxTreatment'>
}

function soldOn(papers: readonly Paper[]): Omit<SoldRental, 'currency'> {
  const totals = papers.map(({ lines, isMeant, terms: { globalDiscount, taxTreatment } }) => {
    const nets = discountedNets({ lineItems: lines, globalDiscount })
    const lineItems = lines.flatMap(({ taxRate }, index) =>
      isMeant[index] ? { quantity: 1, unitPrice: nets[index] ?? 0, taxRate: taxRate ?? 0 } : [],
    )
    return computeTotals({ lineItems, taxTreatment })
  })
  const sumOf = (field: 'subtotal' | 'taxAmount' | 'total') =>
    roundMoney(totals.reduce((sum, one) => sum + one[field], 0))
  const number = papers.map((paper) => paper.number).join(', ')
  return { subtotal: sumOf('subtotal'), tax: sumOf('taxAmount'), total: sumOf('total'), number }
}

const paperOfOrder = (quote: Quote, isMeant: IsMeant): Paper => {
  const lines = orderedLines(quote)
  return {
    number: quote.quoteNumber ?? '',
    lines: lines.map(toInvoiceLine),
    isMeant: lines.map(isMeant),
    terms: quote,
  }
}

/** What a line of an order sells of a sub-rental. Older lines don't tell. */
function rentedItemsOf(line: QuoteLineItem, order: Quote, rented: readonly RentalTransactionItem[]) {
  const { id: lineId, rentedItem, gearRef } = line
  if (rentedItem || !gearRef) return rentedItem ?? []
  if (gearRef.kind === 'ownedGear')
    return { lineId, gearId: gearRef.id, quantity: gearCountOf(line, daysOfService(order))?.units ?? 1 }
  return rented
    .filter(({ _gearSetId }) => _gearSetId === gearRef.id)
    .map((part) => ({ lineId: part.id, gearId: gearIdOf(part), quantity: part.quantity ?? 1 }))
}

/** The own gear behind what invoices of a project name as their source: a row of its list, or a set. */
function gearOfSources(
  { linked_temp_category_id: categoryId }: RentalTransaction,
  { categories = [], temporaryGear = [] }: Partial<Project>,
): ReadonlyMap<string, RentedItem[]> {
  const lists = categoryId ? temporaryGear.filter(({ id }) => id === categoryId) : categories
  const rows = lists.flatMap(({ id: listId, items }) =>
    items.flatMap(({ id: lineId, quantity: units = 1, providerAssignments = [], _gearSetId }) =>
      providerAssignments.flatMap(({ id, ownedGearItemId: gearId, quantity = units }) =>
        gearId
          ? { source: _gearSetId ? setLineId(listId, _gearSetId) : id, item: { lineId, gearId, quantity } }
          : [],
      ),
    ),
  )
  const bySource = groupBy(rows, ({ source }) => source)
  return new Map([...bySource].map(([source, found]) => [source, found.map(({ item }) => item)]))
}

/** Tells whether gear has joined a rental after its orders. */
function hasJoinedSince(rental: RentalTransaction, orders: readonly Quote[]) {
  const rented = linesOf(rental)
  const sold = orders.flatMap((order) =>
    orderedLines(order).flatMap((line) => rentedItemsOf(line, order, rented)),
  )
  const soldUnits = rentedUnits(
    rental,
    sold.map((rentedItem) => ({ rentedItem })),
  )
  return ({ lineId, gearId, quantity }: RentedItem): boolean => {
    const joined = rented.map((line, index) =>
      line.id === lineId || (gearId && gearIdOf(line) === gearId)
        ? (line.quantity ?? 1) - (soldUnits[index] ?? 0)
        : 0,
    )
    return quantity <= joined.reduce((sum, units) => sum + units, 0)
  }
}

/** What invoices bill of a rental on top of its orders: days after these, and gear that joined since. */
function papersOnTop(
  rental: RentalTransaction,
  project: Partial<Project>,
  orders: readonly Quote[],
  invoices: readonly Invoice[],
): Paper[] {
  if (!invoices.length) return []
  const lastDays = orders.map(({ leistungsdatumEnd }) => leistungsdatumEnd ?? '')
  const hasJoined = hasJoinedSince(rental, orders)
  const gearOf = gearOfSources(rental, project)
  const days = rentalDaysOf(rental)
  const isOnTop = (invoice: Invoice, line: InvoiceLineItem): boolean => {
    const { sourceRef, rentedItem, quantity = 1, unit } = line
    // The invoice of an order can have gear beside it.
    if (sourceRef?.kind === 'gear') {
      const [item, ...others] = gearOf.get(sourceRef.id) ?? []
      if (!item) return false
      // Of a row that has grown, only the units that joined are billed there.
      const isCounted = !others.length && unit === 'day'
      return [isCounted ? { ...item, quantity: quantity / days } : item, ...others].every(hasJoined)
    }
    if (sourceRef?.kind !== 'subrental' || sourceRef.id !== rental.id || quoteIdOf(invoice)) return false
    const isLater = lastDays.every((day) => day && (invoice.leistungsdatumStart ?? '') > day)
    return isLater || (!!rentedItem && hasJoined(rentedItem))
  }
  return invoices
    .filter((invoice) => isStanding(invoice) && isIssued(invoice) && !invoice.isStorno)
    .filter((invoice) => !invoice.isCreditNote && !isTakenBack(invoice, invoices))
    .map((invoice) => {
      const { invoiceNumber, lineItems = [] } = invoice
      const isMeant = lineItems.map((line) => isOnTop(invoice, line))
      return { number: invoiceNumber ?? '', lines: lineItems, isMeant, terms: invoice }
    })
    .filter(({ isMeant }) => isMeant.some(Boolean))
}

/**
 * Finds the quotes that offer a sub-rental: those made from it, or those of its `project` that rent out its gear. `invoices`
 * are those that were written from it, or from its project.
 */
export function findRentalOnQuotes(
  rental: RentalTransaction,
  quotes: readonly Quote[],
  project: Partial<Project> = {},
  invoices: readonly Invoice[] = [],
): RentalOnQuotes | null {
  const { id, linked_project_id: projectId } = rental
  const isRental = (source: QuoteLineItem['sourceRef']) => source?.kind === 'subrental' && source.id === id
  const isGear = gearOfProject(rental, project)
  const isOfProject = (quote: Quote) => !!projectId && quote.projectId === projectId
  const meantOn =
    (quote: Quote): IsMeant =>
    (line) =>
      isRental(line.sourceRef) || (isOfProject(quote) && isGear(line))
  const hasLines = (quote: Quote) => orderedLines(quote).some(meantOn(quote))
  const dayOf = ({ issueDate, createdAt }: Quote) => issueDate || createdAt || ''
  const offers = quotes
    .filter((quote) => quote.sourceRefs?.some(isRental) || (isOfProject(quote) && hasLines(quote)))
    .filter(isOffered)
    .toSorted((one, other) => dayOf(other).localeCompare(dayOf(one)))
  const orders = offers.filter(isOrdered)
  const quote = orders[0] ?? offers[0]
  if (!quote) return null
  const currency = quote.currency || 'EUR'
  // Amounts in two currencies have no sum.
  const priced = orders.filter((order) => hasLines(order) && (order.currency || 'EUR') === currency)
  if (!priced.length) return { quote, orders, sold: null }
  const papers = [
    ...priced.map((order) => paperOfOrder(order, meantOn(order))),
    ...papersOnTop(
      rental,
      project,
      priced,
      invoices.filter((invoice) => (invoice.currency || 'EUR') === currency),
    ),
  ]
  return { quote, orders, sold: { ...soldOn(papers), currency } }
}

/** A sub-rental at the price for which it was sold, for whoever adds up what gear has earned. */
export const asSold = (rental: RentalTransaction, sold: SoldRental | null | undefined): RentalTransaction => {
  if (!sold) return rental
  const { subtotal, tax: tax_amount, total: total_amount, currency } = sold
  return { ...rental, subtotal, tax_amount, total_amount, currency, priced_as: '' }
}
