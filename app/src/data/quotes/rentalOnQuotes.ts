import { roundMoney } from '@common/money'
import { toInvoiceLine } from '@common/sales/quotes'
import { computeTotals, discountedNets, type PricedLine } from '@common/sales/totals'
import { isIssued } from '@/data/invoices'
import { setLineId } from '@/data/projects'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Category, Project } from '@/types'
import { isOffered, isOrdered, isStanding } from './billable'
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

/** The rental's own invoices for days after those that were ordered. */
const papersOnTop = (orders: readonly Quote[], invoices: readonly Invoice[]): Paper[] => {
  const lastDays = orders.map(({ leistungsdatumEnd }) => leistungsdatumEnd ?? '')
  return invoices
    .filter(
      (invoice) =>
        isStanding(invoice) &&
        isIssued(invoice) &&
        !invoice.isCreditNote &&
        !invoice.isStorno &&
        !quoteIdOf(invoice) &&
        lastDays.every((day) => day && (invoice.leistungsdatumStart ?? '') > day),
    )
    .map((invoice) => {
      const { invoiceNumber, lineItems = [] } = invoice
      const isMeant = lineItems.map(({ sourceRef }) => sourceRef?.kind === 'subrental')
      return { number: invoiceNumber ?? '', lines: lineItems, isMeant, terms: invoice }
    })
}

/**
 * Finds the quotes that offer a sub-rental: those made from it, or those of its `project` that rent out its gear. `invoices`
 * are those that were written from it.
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
  if (!priced.length) return { quote, orders, sold: null }
  const papers = [
    ...priced.map((order) => paperOfOrder(order, linesOf(order))),
    ...papersOnTop(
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
