import { invoicesLinkedTo } from '@/data/invoices'
import { isOnQuote, isStanding, orderedLines } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { stableId } from '@/shared/utils/stableId'
import { getLoaded, getRecord, getRecords, loadRecords } from '../records'

/** Id of the timesheet that a project gets for somebody on its quote. */
export const timesheetIdOf = (projectId: string, crewId: string): string =>
  stableId(`${projectId} timesheet ${crewId}`)

const hasGear = (quote: Quote): boolean => orderedLines(quote).some(({ gearRef }) => gearRef)

/** The timesheets of a project whose planned days stand on the quote. */
const sheetIdsOf = (quote: Quote): string[] =>
  (quote.crewLines ?? [])
    .filter((crew) => isOnQuote(quote, crew))
    .map(({ id }) => timesheetIdOf(quote.projectId ?? '', id))

/** The invoice by which a quote has billed this rental, or the days of this timesheet. */
export async function quoteInvoiceOf(
  kind: 'subrental' | 'timesheet',
  id: string,
): Promise<Invoice | undefined> {
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  const projectId =
    kind === 'subrental'
      ? getRecord(rentalTransactions, id)?.linked_project_id
      : getRecord(timesheetProjects, id)?.linkedProjectId
  if (!projectId) return undefined
  return getLoaded(customerQuotes)
    .filter((quote) => quote.projectId === projectId && !quote.deletedAt)
    .filter((quote) => (kind === 'subrental' ? hasGear(quote) : sheetIdsOf(quote).includes(id)))
    .map(({ convertedInvoiceId }) => getRecord(invoices, convertedInvoiceId ?? ''))
    .find(isStanding)
}

/** Finds an invoice that has billed already what the project of this quote rents out, or worked. */
export async function invoicedBefore(quote: Quote): Promise<Invoice | undefined> {
  await loadRecords(invoices)
  const { projectId } = quote
  if (!projectId) return undefined
  const rentalIds = hasGear(quote)
    ? getRecords(rentalTransactions)
        .filter(({ linked_project_id, deleted }) => linked_project_id === projectId && !deleted)
        .map(({ id }) => id)
    : []
  const standing = getLoaded(invoices).filter(
    (invoice) => isStanding(invoice) && !invoice.isStorno && !invoice.isCreditNote && !invoice.isAbschlag,
  )
  const ofRentals = rentalIds.flatMap((id) => invoicesLinkedTo(standing, 'subrental', id))
  const ofSheets = sheetIdsOf(quote).flatMap((id) => invoicesLinkedTo(standing, 'timesheet', id))
  return [...ofRentals, ...ofSheets][0]
}
