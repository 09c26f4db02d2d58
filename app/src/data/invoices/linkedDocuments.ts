/*
 * Finds the invoices or quotes that belong to one record, given as a kind such as 'project' and an
 * id, and puts them in order for a list. A table for each document type maps a kind to the test
 * that decides whether a document belongs. `linkedBy` turns such a table into a lookup, and
 * `sorted` builds a sort from two accessors. Both return new arrays, so the caller's list keeps
 * its order.
 */
import type { CustomerSnapshot, Invoice } from '@/data/records/invoices'
import { compareTexts } from '@/shared/utils/compareTexts'

/** What the screens of other areas know of a quote. */
export interface LinkedQuote {
  id: string
  quoteNumber?: string | null
  status?: string
  validUntil?: string | null
  issueDate?: string | null
  createdAt?: string
  total?: number
  currency?: string
  projectId?: string | null
  sourceRefs?: readonly { kind: string; id: string }[]
  convertedInvoiceId?: string | null
  customerSnapshot?: CustomerSnapshot
}

type IsLinked<Document> = (document: Document, id: string) => boolean

const ofCustomer = ({ customerSnapshot }: Pick<Invoice, 'customerSnapshot'>, id: string) =>
  customerSnapshot?.contactId === id

/** What was added to an invoice of something else is named by its lines alone. */
const hasLineOf = ({ lineItems }: Pick<Invoice, 'lineItems'>, kind: string, id: string): boolean =>
  !!lineItems?.some(({ sourceRef }) => sourceRef?.kind === kind && sourceRef.id === id)

const invoiceLinks: Readonly<Record<string, IsLinked<Invoice>>> = {
  // One line is enough: an invoice whose lines name two projects is found under both.
  project: ({ linkedProjectId, lineItems }, id) =>
    linkedProjectId === id || !!lineItems?.some((line) => line.linkedProjectId === id),
  subrental: (invoice, id) => invoice.linkedSubrentalId === id || hasLineOf(invoice, 'subrental', id),
  timesheet: (invoice, id) => invoice.linkedTimesheetId === id || hasLineOf(invoice, 'timesheet', id),
  customer: ofCustomer,
}

/**
 * Kind and id must match in the same entry, so an equal id of another kind links nothing.
 */
const fromSource =
  (kind: string): IsLinked<LinkedQuote> =>
  ({ sourceRefs }, id) =>
    !!sourceRefs?.some((source) => source.kind === kind && source.id === id)

const quoteLinks: Readonly<Record<string, IsLinked<LinkedQuote>>> = {
  customer: ofCustomer,
  project: (quote, id) => quote.projectId === id || fromSource('project')(quote, id),
  subrental: fromSource('subrental'),
  timesheet: fromSource('timesheet'),
  invoice: ({ convertedInvoiceId }, id) => convertedInvoiceId === id,
}

const linkedBy =
  <Known extends { deleted?: boolean }>(links: Readonly<Record<string, IsLinked<Known>>>) =>
  <Document extends Known>(documents: readonly Document[], kind: string, id: string): Document[] => {
    // `kind` may be any string. Without the check for own keys, 'constructor' would yield an
    // inherited function instead of a test.
    const isLinked = Object.hasOwn(links, kind) ? links[kind] : undefined
    // An empty id, an unknown kind or a list that isn't there gives an empty result, and deleted
    // documents are left out.
    return Array.isArray(documents) && id && isLinked
      ? documents.filter((document) => !document.deleted && isLinked(document, id))
      : []
  }

/** The invoices of a project, sub-rental, timesheet or customer. */
export const invoicesLinkedTo = linkedBy(invoiceLinks)
/** The quotes of one of these, or those that became an invoice. */
export const quotesLinkedTo = linkedBy<LinkedQuote & { deleted?: boolean }>(quoteLinks)

/** Drafts first, then the newest, also of those that one day brought. */
const sorted =
  <Known extends { createdAt?: string }>(
    numberOf: (one: Known) => unknown,
    dateOf: (one: Known) => string | null | undefined,
  ) =>
  <Document extends Known>(documents: readonly Document[]): Document[] =>
    Array.isArray(documents)
      ? documents.toSorted(
          (one, other) =>
            Number(!!numberOf(one)) - Number(!!numberOf(other)) ||
            compareTexts(dateOf(other) ?? '', dateOf(one) ?? '') ||
            compareTexts(other.createdAt ?? '', one.createdAt ?? ''),
        )
      : []

/**
 * A missing number alone makes a draft here, whatever the status: 0 - 1 puts it before a numbered
 * one. `||` also lets an empty date fall back to `createdAt`.
 */
export const sortLinkedInvoices = sorted<Invoice>(
  ({ invoiceNumber }) => invoiceNumber,
  ({ invoiceDate, createdAt }) => invoiceDate || createdAt,
)
export const sortLinkedQuotes = sorted<LinkedQuote>(
  ({ quoteNumber }) => quoteNumber,
  ({ issueDate, createdAt }) => issueDate || createdAt,
)
