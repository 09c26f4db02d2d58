import { sendMail, UnsendableMail } from '@/core/mail'
import { withLink } from '@/data/mail'
import { canTransitionQuoteStatus, fillQuoteLetter, withQuoteEvent, withQuoteTotals } from '@/data/quotes'
import { quoteLinkAddress } from '@/data/quotes/public/quoteLinkAddress'
import {
  type QuoteLetter,
  type QuoteQueueEntry,
  quoteQueueService,
} from '@/data/quotes/services/quoteQueueService'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { reportWarn } from '@/shared/services/logger'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { businessYear, waitForNumbers } from '../invoices'
import { getLoaded, getRecord, loadRecords } from '../records'
import { acceptSigned } from './acceptSigned'
import { readQuotePdf } from './quoteFiles'
import { makeQuotePdf } from './quotePaper'
import { replaceOffers } from './replaceOffers'
import { isPending, markSent, numberQuote, publish, writeQuote } from './sendSteps'

/** The link for the customer; null without one. */
export const linkOfQuote = ({ publicToken, language }: Quote): string | null =>
  publicToken ? quoteLinkAddress(publicToken, language) : null

/** What the braces of a letter stand for. */
export const fillLetter = ({ subject, text, ...letter }: QuoteLetter, quote: Quote): QuoteLetter => {
  const values = {
    quoteNumber: quote.quoteNumber ?? '',
    validUntil: dateForCustomer(quote.validUntil, quote.language ?? 'de'),
    quoteLink: linkOfQuote(quote),
  }
  return {
    ...letter,
    subject: fillQuoteLetter(subject, values),
    text: withLink(fillQuoteLetter(text, values), values.quoteLink),
  }
}

async function mail(quote: Quote, letter: QuoteLetter): Promise<void> {
  const { to, ...words } = fillLetter(letter, quote)
  await sendMail({
    type: 'quote',
    documentId: quote.id,
    to: [to],
    ...words,
    files: [await readQuotePdf(quote)],
    ...(quote.companyId && { companyId: quote.companyId }),
    // With this id the customer gets one mail, also after a crash, or where two devices have sent it.
    tempId: stableId(`quote ${quote.id} mail`),
  })
}

export interface SendPorts {
  /** The quote was sent, but its mail can't be. */
  onUnsendable?: (quote: Quote, problem: UnsendableMail) => void
}

/** Each step may run twice, and goes on where an earlier try ended. */
async function finish({ tempId: id, year, letter }: QuoteQueueEntry, ports: SendPorts) {
  let quote = getRecord(customerQuotes, id)
  if (isPending(quote)) quote = await numberQuote(quote, year)
  if (isPending(quote)) quote = await publish(quote)
  // Before it counts as sent: a try that ends here goes on with them.
  if (isPending(quote)) await replaceOffers(quote)
  if (isPending(quote)) quote = await markSent(quote)
  // Whoever signed it on screen has accepted it.
  if (quote?.status === 'sent') await acceptSigned(id)
  if (!letter || !quote?.quoteNumber) return
  try {
    await mail(quote, letter)
  } catch (error) {
    if (!(error instanceof UnsendableMail)) throw error
    ports.onUnsendable?.(quote, error)
  }
}

/** Goes on with all that was sent from this device and has not left it yet. */
export function finishQueuedQuotes(ports: SendPorts = {}) {
  return quoteQueueService.drain({
    async shouldSkip({ tempId, letter }) {
      await loadRecords(customerQuotes)
      const quote = getRecord(customerQuotes, tempId)
      return !isPending(quote) && !(letter && ['sent', 'accepted'].includes(quote?.status ?? ''))
    },
    async issue(entry) {
      if (!(await waitForNumbers()))
        throw Object.assign(new Error('Quotes need an account and a network'), { code: 'OFFLINE' })
      await finish(entry, ports)
    },
    onFailure: ({ tempId }, error) =>
      reportWarn({ message: `Quote ${tempId} still waits to be sent`, error, source: 'sendQuote' }),
  })
}

const queuedAtOf = ({ events = [], updatedAt }: Quote): string =>
  events.findLast(({ action }) => action === 'queued')?.at ?? updatedAt ?? nowIso()

/** Finishes what other devices have left unfinished. Their letters are on them. */
export async function finishPendingQuotes(ports?: SendPorts) {
  await loadRecords(customerQuotes)
  const queued = new Set((await quoteQueueService.list()).map(({ tempId }) => tempId))
  for (const quote of getLoaded(customerQuotes).filter(isPending)) {
    const queuedAt = queuedAtOf(quote)
    if (!queued.has(quote.id))
      await quoteQueueService.add({ tempId: quote.id, year: businessYear(queuedAt), queuedAt })
  }
  return finishQueuedQuotes(ports)
}

/**
 * Sends a quote: number, link with PDF, "sent", mail. Without a network all of it waits, and the quote can be edited until
 * its number is asked for. Whoever calls this has checked what is missing. Answers the quote as it is then.
 */
export async function sendQuote(
  id: string,
  letter?: QuoteLetter,
  ports?: SendPorts,
): Promise<Quote | undefined> {
  const draft = getRecord(customerQuotes, id)
  // What can't be printed should spend no number.
  if (draft?.status !== 'pending') await makeQuotePdf(draft ?? { id })
  const queuedAt = nowIso()
  const pending = await writeQuote(id, (quote) =>
    canTransitionQuoteStatus(quote.status ?? 'draft', 'pending')
      ? withQuoteEvent({ ...withQuoteTotals(quote), status: 'pending' }, { at: queuedAt, action: 'queued' })
      : quote,
  )
  if (!isPending(pending)) return pending
  await quoteQueueService.add({ tempId: id, year: businessYear(queuedAt), queuedAt, letter })
  await finishQueuedQuotes(ports)
  return getRecord(customerQuotes, id)
}

/** Makes a draft again of a quote that waits. Answers false once a request for its number has left a device. */
export async function reopenQuote(id: string): Promise<boolean> {
  const quote = await writeQuote(id, (current) =>
    isPending(current) && !current.numberRequestedAt
      ? withQuoteEvent({ ...current, status: 'draft' }, { at: nowIso(), action: 'reopened' })
      : current,
  )
  if (quote?.status !== 'draft') return false
  await quoteQueueService.remove(id)
  return true
}
