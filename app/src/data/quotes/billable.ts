import { isDecided } from '@common/sales/quotes'
import { isTakenBack } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { selectionsOf } from './quoteLines'

/** An invoice that nobody has deleted or cancelled. */
export const isStanding = (invoice: Invoice | undefined): invoice is Invoice =>
  !!invoice && !invoice.deleted && invoice.status !== 'cancelled'

/** The invoice of an order as long as it bills something: none that was deleted, cancelled or credited in full. */
export const standingInvoice = (
  invoice: Invoice | undefined,
  invoices: readonly Invoice[],
): Invoice | undefined => (isStanding(invoice) && !isTakenBack(invoice, invoices) ? invoice : undefined)

/** Whether another order holds in its place. */
export const isReplaced = ({ status, replacedByQuoteId }: Quote): boolean =>
  status === 'superseded' || !!replacedByQuoteId

/** Whether a quote still offers something: nobody has taken it back, declined or replaced it. */
export const isOffered = (quote: Quote): boolean =>
  !quote.deletedAt && !isReplaced(quote) && !['declined', 'cancelled'].includes(quote.status ?? 'draft')

export const isOrdered = (quote: Quote): boolean =>
  isOffered(quote) &&
  ['accepted', 'converted_to_contract', 'converted_to_invoice'].includes(quote.status ?? 'draft')

/** Whether its writer employs people for the job: the work of others than themselves was ordered. */
export const sellsCrew = (quote: Quote): boolean =>
  isOrdered(quote) && !!quote.crewLines?.some(({ isMe }) => !isMe)

/** Whether the customer has signed at the link: whoever notes an answer by hand ends that. */
export const wasAcceptedAtLink = ({ acceptedAt, publicToken }: Quote): boolean =>
  !!acceptedAt && !!publicToken

/** Whether an invoice can be made from it: after an order, and again once the one that was made (`invoice`) is gone. */
export const isBillable = (quote: Quote, invoice: Invoice | undefined): boolean =>
  isOrdered(quote) && !isStanding(invoice) && isDecided(quote.lineItems ?? [], selectionsOf(quote))
