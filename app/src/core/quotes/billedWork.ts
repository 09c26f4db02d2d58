import { getCurrentUid } from '@/data/auth'
import { findBilledSources, invoicesLinkedTo } from '@/data/invoices'
import { providerPricingSummary } from '@/data/projects'
import {
  findRentalOnQuotes,
  isBillable,
  isOnQuote,
  isStanding,
  orderedLines,
  type RentalOnQuotes,
} from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { stableId } from '@/shared/utils/stableId'
import { getLoaded, getRecord, getRecords, loadRecords } from '../records'

/** Id of the timesheet that a project gets for somebody on its quote. */
export const timesheetIdOf = (projectId: string, crewId: string): string =>
  stableId(`${projectId} timesheet ${crewId}`)

/** What these quotes say of a sub-rental. */
export const readRentalOnQuotes = (
  rental: RentalTransaction,
  quotes: readonly Quote[],
): RentalOnQuotes | null =>
  findRentalOnQuotes(rental, quotes, getRecord(projects, rental.linked_project_id ?? ''))

/** The timesheets of a project whose planned days stand on the quote. */
const sheetIdsOf = (quote: Quote): string[] =>
  (quote.crewLines ?? [])
    .filter((crew) => isOnQuote(quote, crew))
    .map(({ id }) => timesheetIdOf(quote.projectId ?? '', id))

/** The orders that bill this rental, or the days of this timesheet. */
function ordersFor(kind: 'subrental' | 'timesheet', id: string): readonly Quote[] {
  const quotes = getLoaded(customerQuotes)
  if (kind === 'subrental') {
    const rental = getRecord(rentalTransactions, id)
    return (rental && readRentalOnQuotes(rental, quotes)?.orders) ?? []
  }
  const projectId = getRecord(timesheetProjects, id)?.linkedProjectId
  return quotes.filter(
    (quote) =>
      projectId && quote.projectId === projectId && !quote.deletedAt && sheetIdsOf(quote).includes(id),
  )
}

/** The invoice by which a quote has billed this rental, or the days of this timesheet. */
export async function quoteInvoiceOf(
  kind: 'subrental' | 'timesheet',
  id: string,
): Promise<Invoice | undefined> {
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  return ordersFor(kind, id)
    .map(({ convertedInvoiceId }) => getRecord(invoices, convertedInvoiceId ?? ''))
    .find(isStanding)
}

/** The order of a project that no invoice bills so far. */
export async function orderToBill(projectId: string): Promise<Quote | undefined> {
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  return getLoaded(customerQuotes).find(
    (quote) =>
      quote.projectId === projectId && isBillable(quote, getRecord(invoices, quote.convertedInvoiceId ?? '')),
  )
}

/** The own gear of a quote's project, by the keys under which an invoice of that project bills it. */
function gearKeysOf(quote: Quote): string[] {
  const project = getRecord(projects, quote.projectId ?? '')
  if (!project || !orderedLines(quote).some(({ gearRef }) => gearRef)) return []
  return providerPricingSummary(project, { ownedGear: getRecords(ownedGear), uid: getCurrentUid() })
    .filter(({ isOwn }) => isOwn)
    .flatMap(({ lineItems }) => lineItems.map(({ id }) => `gear:${id}`))
}

/** The sub-rental whose own invoice, a PDF beside the books, has billed already what this quote rents out. */
export const rentalBilledBefore = (quote: Quote): RentalTransaction | undefined =>
  getRecords(rentalTransactions).find(
    (rental) => !rental.deleted && rental.invoice_number?.trim() && readRentalOnQuotes(rental, [quote]),
  )

/** Finds an invoice that has billed already what this quote rents out, or the work on its project. */
export async function invoicedBefore(quote: Quote): Promise<Invoice | undefined> {
  await loadRecords(invoices)
  const rentals = getRecords(rentalTransactions).filter(
    (rental) => !rental.deleted && readRentalOnQuotes(rental, [quote]),
  )
  const standing = getLoaded(invoices).filter(
    (invoice) => isStanding(invoice) && !invoice.isStorno && !invoice.isCreditNote && !invoice.isAbschlag,
  )
  const ofRentals = rentals.flatMap(({ id }) => invoicesLinkedTo(standing, 'subrental', id))
  const ofSheets = quote.projectId
    ? sheetIdsOf(quote).flatMap((id) => invoicesLinkedTo(standing, 'timesheet', id))
    : []
  const billed = findBilledSources(standing)
  const ofGear = gearKeysOf(quote).flatMap((key) => billed.get(key) ?? [])
  return [...ofRentals, ...ofSheets, ...ofGear][0]
}
