import { computeQuoteTotals } from '@common/sales/quotes'
import { findRentalOnQuotes, isBillable, type RentalOnQuotes, standingInvoice } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { findBilledBefore, findCopyFor, hasOpenLines, loadBillingRecords, withoutAdded } from '../invoices'
import { getLoaded, getRecord, getRecords } from '../records'
import { isForOtherJob } from './daysOfOrder'
import { readRest } from './readRest'
import { findIssuedOrder, orderDay } from './replaceOrder'

/** What these quotes say of a sub-rental, and what the invoices written from it have billed on top. */
export const readRentalOnQuotes = (
  rental: RentalTransaction,
  quotes: readonly Quote[],
  ownInvoices: readonly Invoice[] = [],
): RentalOnQuotes | null =>
  findRentalOnQuotes(rental, quotes, getRecord(projects, rental.linked_project_id ?? ''), ownInvoices)

/** The order of a project that no invoice bills so far; of several the last, as it may change those before it. */
export async function orderToBill(projectId: string): Promise<Quote | undefined> {
  const records = await loadBillingRecords()
  return records.quotes
    .filter(
      (quote) =>
        quote.projectId === projectId &&
        isBillable(
          quote,
          standingInvoice(getRecord(invoices, quote.convertedInvoiceId ?? ''), records.invoices),
        ) &&
        !findCopyFor(quote, records.invoices) &&
        // Its work and gear may have been billed without it.
        (isForOtherJob(quote) || hasOpenLines(quote, records)),
    )
    .toSorted((one, other) => orderDay(other).localeCompare(orderDay(one)))[0]
}

/** The sub-rental whose own invoice, a PDF beside the books, has billed already what this quote rents out. */
export const rentalBilledBefore = (quote: Quote): RentalTransaction | undefined =>
  getRecords(rentalTransactions).find(
    (rental) => !rental.deleted && rental.invoice_number?.trim() && readRentalOnQuotes(rental, [quote]),
  )

/** Finds an invoice that has billed already what this quote rents out, the work on its project, or an order that it changes. */
export async function invoicedBefore(quote: Quote): Promise<Invoice | undefined> {
  const records = await loadBillingRecords()
  const { order, invoices: others } = withoutAdded(
    records.quotes.find(({ id }) => id === quote.id) ?? quote,
    records.invoices,
  )
  return (
    findCopyFor(quote, records.invoices) ??
    (isForOtherJob(quote) ? undefined : findBilledBefore(order, { ...records, invoices: others })) ??
    findIssuedOrder(quote, getLoaded(customerQuotes), records.invoices)
  )
}

/** What is left of an order that was billed in part, net; nothing where all of it is billed, or none. */
export async function restToBill({ id }: Quote): Promise<number | undefined> {
  const { quotes } = await loadBillingRecords()
  const order = quotes.find((quote) => quote.id === id)
  const rest = order && (await readRest(order))
  return rest && computeQuoteTotals(rest, { lineItems: rest.lineItems ?? [] }).subtotal
}
