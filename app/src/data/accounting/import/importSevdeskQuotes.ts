/*
 * Brings quotes from an export into the books in two steps. First readQuotes goes through the
 * rows, warns of those it can't use, skips numbers that are known and yields before each row, so
 * that its caller can pause a long file. What it returns are plain mapped quotes, which
 * importSevdeskQuotes then turns into records with an id, an owner and a batch. The second step
 * doesn't look for duplicates, so it relies on the first having seen the same existing quotes.
 */
import type { Contact } from '@/data/records/contacts'
import type { Quote, QuoteStatus } from '@/data/records/customerQuotes'
import { currencyCode } from '@/shared/utils/parseAmount'
import type { ImportBatch } from './batches'
import { createCells } from './cells'
import type { SevdeskMapping } from './columns'
import { createContactMatch } from './customers'
import { totalsOfRow } from './invoiceStatus'
import type { SevdeskTable } from './parseSevdeskCsv'
import { importedId } from './readInvoices'
import { createReading, type ImportContext, type Reading } from './reading'

export interface MappedQuote {
  quoteNumber: string
  issueDate: string
  status: QuoteStatus
  sevdeskStatus: string
  currency: string
  customerText: string
  customerName: string
  contactId: string | null
  subtotal: number
  total: number
}

/**
 * The first form that fits decides. The one for drafts has to match to its end, or "1000" would be
 * taken for "100"; the others need only the beginning, so that words may follow.
 */
const statuses: readonly (readonly [RegExp, QuoteStatus])[] = [
  [/^(entwurf|draft|100)$/, 'draft'],
  [/^(angenommen|akzeptiert|beauftragt|accepted|500)/, 'accepted'],
  [/^(abgelehnt|declined|rejected|300)/, 'declined'],
  [/^(abgelaufen|expired)/, 'expired'],
  [/^(storniert|cancel)/, 'cancelled'],
  [/^(abgerechnet|berechnet|rechnung|invoiced|750|1000)/, 'converted_to_invoice'],
]

/**
 * An empty or unknown status counts as sent, so such a quote is taken in and not left out as a
 * draft.
 */
const statusOf = (text: string): QuoteStatus =>
  statuses.find(([form]) => form.test(text.toLowerCase()))?.[1] ?? 'sent'

/** The quotes of an export that the books don't have. */
export function* readQuotes(
  table: SevdeskTable,
  mapping: SevdeskMapping,
  { contacts, customerQuotes }: { contacts: readonly Contact[]; customerQuotes: readonly Quote[] },
): Generator<void, Reading<MappedQuote>> {
  const cells = createCells(table, mapping)
  const { text, day } = cells
  const { warn, count, skip, add, end } = createReading<MappedQuote>()
  const match = createContactMatch(contacts)
  // Deleted quotes aren't in here, so their numbers can be imported again.
  const seen = new Set(
    customerQuotes.flatMap(({ quoteNumber, deletedAt }) => (quoteNumber && !deletedAt ? [quoteNumber] : [])),
  )
  for (const row of table.rows) {
    yield
    const quoteNumber = text(row, 'number')
    const issueDate = day(row, 'date')
    const customerText = text(row, 'customerText')
    const totals = totalsOfRow(row, cells)
    const sevdeskStatus = text(row, 'status')
    const status = statusOf(sevdeskStatus)
    const name = quoteNumber || customerText || '—'
    // A row is warned of once, for the first reason that applies, and is then neither counted nor
    // added.
    if (status === 'draft') warn('draft', name)
    else if (!quoteNumber) warn('no-number', name)
    else if (!issueDate) warn('no-date', name)
    else if (!totals) warn('no-amount', name)
    else {
      // Counting comes before the check for duplicates, so the sums cover the usable rows of the
      // file, also those already in the books.
      count(issueDate, totals.gross)
      if (seen.has(quoteNumber)) {
        skip()
        continue
      }
      // A second row with the same number in this file is skipped as well.
      seen.add(quoteNumber)
      const { contactId, name: customerName, resolved } = match(customerText)
      // The quote is added all the same, with the name cut from its address and no contact.
      if (!resolved) warn('customer-unresolved', quoteNumber)
      add({
        quoteNumber,
        issueDate,
        status,
        sevdeskStatus,
        customerText,
        customerName,
        contactId,
        currency: currencyCode(text(row, 'currency')) || 'EUR',
        subtotal: totals.net,
        total: totals.gross,
      })
    }
  }
  return end()
}

interface QuoteImport {
  mappedQuotes: readonly MappedQuote[]
  customerQuotes: readonly Quote[]
  now: string
  ownerUid: string
  batchId?: string
  /**
   * Without it the id comes from importedId, with the owner, the batch and the quote's number.
   */
  makeId?: (quote: MappedQuote) => string
}

/** Quotes have totals only, and are for reading. */
export function importSevdeskQuotes({
  mappedQuotes,
  customerQuotes,
  now,
  ownerUid,
  batchId = `sevdesk-angebote-${now}`,
  makeId = ({ quoteNumber }) =>
    importedId('quote', { ownerUid, batchId, now } satisfies ImportContext, quoteNumber),
}: QuoteImport): { next: { customerQuotes: Quote[] }; batch: ImportBatch; created: number } {
  const made = mappedQuotes.map((quote): Quote => {
    const { quoteNumber, issueDate, status, currency, contactId, customerName, customerText, sevdeskStatus } =
      quote
    return {
      id: makeId(quote),
      ownerUid,
      issueDate,
      status,
      currency,
      customerId: contactId,
      customerSnapshot: { name: customerName, addressText: customerText },
      subtotal: quote.subtotal,
      total: quote.total,
      lineItems: [],
      createdAt: now,
      updatedAt: now,
      quoteNumber,
      quoteNumberYear: Number(issueDate.slice(0, 4)),
      importedFrom: 'sevdesk',
      importBatchId: batchId,
      sevdeskStatus,
      customerText,
      importedSummaryOnly: true,
    }
  })
  // The list is a new one, existing quotes first; the one passed in stays as it was.
  return {
    next: { customerQuotes: [...customerQuotes, ...made] },
    batch: { id: batchId, fileType: 'quotes', created: made.length, at: now },
    created: made.length,
  }
}
