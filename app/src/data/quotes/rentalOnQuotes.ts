import { roundMoney } from '@common/money'
import { toInvoiceLine } from '@common/sales/quotes'
import { computeTotals, discountedNets } from '@common/sales/totals'
import { setLineId } from '@/data/projects'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Category, Project } from '@/types'
import { isOffered, isOrdered } from './billable'
import { orderedLines } from './quoteLines'

/** What gear was sold for. Its quote alone has that price: the sub-rental counts what the gear costs usually. */
export interface SoldRental {
  subtotal: number
  tax: number
  total: number
  currency: string
  /** The number of the quote. */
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

function soldBy(orders: readonly Quote[], linesOf: (quote: Quote) => IsMeant): Omit<SoldRental, 'currency'> {
  const totals = orders.map((quote) => {
    const lines = orderedLines(quote)
    const isMeant = linesOf(quote)
    const { globalDiscount, taxTreatment } = quote
    const nets = discountedNets({ lineItems: lines.map(toInvoiceLine), globalDiscount })
    const lineItems = lines.flatMap((line, index) =>
      isMeant(line) ? { quantity: 1, unitPrice: nets[index] ?? 0, taxRate: line.taxRate ?? 0 } : [],
    )
    return computeTotals({ lineItems, taxTreatment })
  })
  const sumOf = (field: 'subtotal' | 'taxAmount' | 'total') =>
    roundMoney(totals.reduce((sum, one) => sum + one[field], 0))
  const number = orders.map(({ quoteNumber }) => quoteNumber ?? '').join(', ')
  return { subtotal: sumOf('subtotal'), tax: sumOf('taxAmount'), total: sumOf('total'), number }
}

/** Finds the quotes that offer a sub-rental: those made from it, or those of its `project` that rent out its gear. */
export function findRentalOnQuotes(
  rental: RentalTransaction,
  quotes: readonly Quote[],
  project: Partial<Project> = {},
): RentalOnQuotes | null {
  const { id, linked_project_id: projectId } = rental
  const isRental = (source: QuoteLineItem['sourceRef']) => source?.kind === 'subrental' && source.id === id
  const isGear = gearOfProject(rental, project)
  const isOfProject = (quote: Quote) => !!projectId && quote.projectId === projectId
  const linesOf =
    (quote: Quote): IsMeant =>
    (line) =>
      isRental(line.sourceRef) || (isOfProject(quote) && isGear(line))
  const hasLines = (quote: Quote) => orderedLines(quote).some(linesOf(quote))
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
  return { quote, orders, sold: priced.length ? { ...soldBy(priced, linesOf), currency } : null }
}
