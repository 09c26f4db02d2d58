import { actingUid } from '@/data/auth'
import type { Changes } from '@/data/changes'
import { clientContactOf } from '@/data/contacts'
import {
  canTransitionQuoteStatus,
  isBillable,
  isOrdered,
  isPast,
  isStanding,
  isThen,
  orderedLines,
  periodOf,
  standingInvoice,
  withQuoteEvent,
} from '@/data/quotes'
import { customerQuotes, type Quote, type QuoteLineItem } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { isSameName } from '@/shared/utils/shape'
import { stableId } from '@/shared/utils/stableId'
import { getProjectAccess } from '../collab/projectAccess'
import { employerIn } from '../collab/whoPays'
import { getAddressBook } from '../contacts'
import { loadForRemoval, removeDraft } from '../invoices'
import { findProject, updateProject } from '../projects'
import { getLoaded, getRecord, inOneStep, updateRecord } from '../records'
import { isClient, leadTimesheets } from '../time-tracking'
import { clientOfQuote } from './customerOfQuote'
import { depositInvoiceOf } from './depositInvoice'

export const isSameCustomer = (one: Quote, other: Quote): boolean =>
  one.customerId && other.customerId
    ? one.customerId === other.customerId
    : isSameName(one.customerSnapshot?.name, other.customerSnapshot?.name)

/** "New quote with this content" keeps the ids of the lines, also where it goes to somebody else for another job. */
export function isWrittenFrom(quote: Quote, other: Quote): boolean {
  const ids = new Set(other.lineItems?.map(({ id }) => id))
  return !!quote.lineItems?.some(({ id }) => ids.has(id))
}

/** Whether both are about one job: of the same project, or written from one another. */
const isSameJob = (quote: Quote, other: Quote): boolean =>
  quote.projectId && other.projectId
    ? quote.projectId === other.projectId
    : isWrittenFrom(quote, other) && (isSameCustomer(quote, other) || isThen(quote, other))

/** Whether a quote came once the work of an earlier order was over, and sells something else, such as a licence. */
function isAfterwards(quote: Quote, earlier: Quote): boolean {
  // What was agreed by word may be written later.
  const isLate = [quote.createdAt ?? '', orderDay(quote)].every((day) => isPast(earlier, day.slice(0, 10)))
  const hasOwnDays = !!periodOf(quote).start
  return isLate && (hasOwnDays ? !isThen(quote, earlier) : !isWrittenFrom(quote, earlier))
}

/** Whether somebody has said that both orders hold. */
const holdBoth = (one: Quote, other: Quote): boolean =>
  !!one.besideQuoteIds?.includes(other.id) || !!other.besideQuoteIds?.includes(one.id)

/** When a quote became an order. */
export const orderDay = ({ acceptedAt, createdAt }: Quote): string => acceptedAt || createdAt || ''

/** The invoice of an order as long as it can still be thrown away. */
export function draftOfOrder(
  { convertedInvoiceId }: Quote,
  invoices: readonly Invoice[],
): Invoice | undefined {
  const invoice = invoices.find(({ id }) => id === convertedInvoiceId)
  return isStanding(invoice) && (invoice.status ?? 'draft') === 'draft' ? invoice : undefined
}

/**
 * An earlier order of the same job that the new one may change, as long as neither is billed but in a draft. Nobody is
 * asked twice.
 */
function findEarlierOrder(
  quote: Quote,
  quotes: readonly Quote[],
  invoices: readonly Invoice[],
): Quote | undefined {
  const isOpen = (order: Quote) => {
    const invoice = invoices.find(({ id }) => id === order.convertedInvoiceId)
    return isBillable(order, draftOfOrder(order, invoices) ? undefined : standingInvoice(invoice, invoices))
  }
  // Invoices are looked through last: few quotes are about one job.
  const earlier = quotes.find(
    (other) =>
      other.id !== quote.id &&
      orderDay(other) < orderDay(quote) &&
      isSameJob(quote, other) &&
      !isAfterwards(quote, other) &&
      !holdBoth(quote, other) &&
      isOpen(other),
  )
  return earlier && isOpen(quote) ? earlier : undefined
}

/** The lines that an order charges for: an option that nobody took is sold by itself later. */
const soldLines = (quote: Quote) => orderedLines(quote).filter(({ kind }) => kind === 'regular')

const nameOf = ({ description = '' }: QuoteLineItem) => description.split('\n')[0]

/** Whether both sell some of the same. A licence sold after the shoot has nothing of the order before it. */
function sellsSame(quote: Quote, other: Quote): boolean {
  const lines = soldLines(quote)
  const isSame = (one: QuoteLineItem, line: QuoteLineItem) =>
    one.id === line.id || (!!nameOf(one) && isSameName(nameOf(one), nameOf(line)))
  return soldLines(other).some((sold) => lines.some((line) => isSame(line, sold)))
}

/** The invoice that has billed the same for the same days, whose number can't be taken back by replacing anything. */
export function findIssuedOrder(
  quote: Quote,
  quotes: readonly Quote[],
  invoices: readonly Invoice[],
): Invoice | undefined {
  // The same once more, on other days, is another job.
  const others = quotes.filter(
    (other) =>
      other.id !== quote.id &&
      isThen(quote, other) &&
      isOrdered(other) &&
      isSameJob(quote, other) &&
      sellsSame(quote, other) &&
      !holdBoth(quote, other),
  )
  const ids = new Set(others.map(({ convertedInvoiceId }) => convertedInvoiceId))
  return invoices.find((invoice) => ids.has(invoice.id) && standingInvoice(invoice, invoices))
}

/** Two orders of one job, of which the later may change the earlier. */
export interface OrderPair {
  earlier: Quote
  later: Quote
}

/** A later order of the same job that may change this one. */
const findLaterOrder = (
  quote: Quote,
  quotes: readonly Quote[],
  invoices: readonly Invoice[],
): Quote | undefined => quotes.find((other) => findEarlierOrder(other, [quote], invoices))

/** The pair that this order makes with another one, whichever of them somebody is about to bill. */
export function findOrderPair(
  quote: Quote,
  quotes: readonly Quote[],
  invoices: readonly Invoice[],
): OrderPair | undefined {
  const earlier = findEarlierOrder(quote, quotes, invoices)
  if (earlier) return { earlier, later: quote }
  const later = findLaterOrder(quote, quotes, invoices)
  return later && { earlier: quote, later }
}

/** The order that may replace the one that a draft of an invoice bills. */
export function findNewerOrder(
  invoice: Invoice,
  { quotes, invoices }: { quotes: readonly Quote[]; invoices: readonly Invoice[] },
): Quote | undefined {
  const billed = quotes.find(({ convertedInvoiceId }) => convertedInvoiceId === invoice.id)
  return billed && findLaterOrder(billed, quotes, invoices)
}

/** Notes that both orders hold. */
export const keepBothOrders = (quote: Quote, earlier: Quote): void =>
  void updateRecord(customerQuotes, quote.id, ({ besideQuoteIds = [], ...current }) => ({
    ...current,
    besideQuoteIds: [...besideQuoteIds, earlier.id],
  }))

/**
 * The first quote had the wrong customer: the next invoice of its project, or of hours from a timesheet, would go there, too.
 * Where somebody has chosen another one since, that stays, and so does the client of whoever has hired the person.
 */
function leadToCustomer(projectId: string, quote: Quote, earlier: Quote): void {
  const client = clientOfQuote(quote)
  const before = clientOfQuote(earlier)
  if (!client.client) return
  const project = findProject(projectId)
  if (
    project &&
    !employerIn(project) &&
    isClient(before, project.client, clientContactOf(project, getAddressBook()))
  )
    updateProject(projectId, (current) => ({ ...current, ...client }))
  leadTimesheets(projectId, before, client)
}

/**
 * Puts a new order in the place of an earlier one, whose deposit counts for it, and whose draft of an invoice goes. Its
 * project is shot on the new days, unless it has moved since, and for the new customer. All of that is one step, which this
 * answers.
 */
export async function replaceOrder(quote: Quote, earlier: Quote, description?: string): Promise<Changes> {
  const draft = draftOfOrder(earlier, getLoaded(invoices))
  if (draft) await loadForRemoval(draft.id)
  const projectId = quote.projectId ?? earlier.projectId
  const before = periodOf(earlier)
  const after = periodOf(quote)
  const event = {
    id: stableId(`${earlier.id} replaced by ${quote.id}`),
    at: nowIso(),
    action: 'superseded',
    byUid: actingUid(),
    details: { quoteNumber: quote.quoteNumber },
  }
  const replace = () => {
    // Somebody may have issued it while this was asked: then both are billed, and it is too late to replace anything.
    if (draft && !removeDraft(draft.id)) return
    updateRecord(customerQuotes, earlier.id, (current) => {
      if (!isOrdered(current)) return current
      const isReplaceable = canTransitionQuoteStatus(current.status, 'superseded')
      const mark: Partial<Quote> = isReplaceable
        ? { status: 'superseded' }
        : { convertedInvoiceId: null, replacedByQuoteId: quote.id }
      return withQuoteEvent({ ...current, ...mark }, event)
    })
    const books = getLoaded(invoices)
    if (depositInvoiceOf(earlier, books) && !depositInvoiceOf(quote, books))
      updateRecord(customerQuotes, quote.id, { depositQuoteId: earlier.depositQuoteId ?? earlier.id })
    if (!projectId) return
    if (!getRecord(customerQuotes, quote.id)?.projectId)
      updateRecord(customerQuotes, quote.id, (current) => ({ ...current, projectId }))
    if (!isSameCustomer(quote, earlier)) leadToCustomer(projectId, quote, earlier)
    // Whoever works on somebody else's project sells their own days, not those of the shoot.
    if (!getProjectAccess(projectId).isOwner) return
    const [period, ...others] = findProject(projectId)?.shootSchedule?.shootingPeriods ?? []
    const isAsOrdered = period?.start === before.start && (period.end || period.start) === before.end
    if (!after.start || others.length || !isAsOrdered) return
    updateProject(projectId, ({ shootSchedule, ...project }) => ({
      ...project,
      shootSchedule: shootSchedule && { ...shootSchedule, shootingPeriods: [{ ...period, ...after }] },
    }))
  }
  return inOneStep(replace, { description })
}
