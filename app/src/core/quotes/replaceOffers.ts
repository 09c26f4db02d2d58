import { actingUid } from '@/data/auth'
import { listStatusOf, withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, updateRecord } from '../records'
import { AnsweredMeanwhile, closeLink } from './answerQuote'
import { isSameCustomer, isWrittenFrom } from './replaceOrder'
import { writeQuote } from './sendSteps'

/** Quotes that the customer can still accept, and from which this one was written: most likely its earlier versions. */
export const findOlderOffers = (quote: Quote, quotes: readonly Quote[], today: string): readonly Quote[] =>
  quotes.filter(
    (other) =>
      other.id !== quote.id &&
      !other.deletedAt &&
      listStatusOf(other, today) === 'sent' &&
      isSameCustomer(quote, other) &&
      isWrittenFrom(quote, other),
  )

/** Notes which offers a quote takes the place of. They stand until it is sent. */
export const planReplacement = (quote: Quote, older: readonly Quote[]): void =>
  void updateRecord(
    customerQuotes,
    quote.id,
    { replacesQuoteIds: older.map(({ id }) => id) },
    { isAutomatic: true },
  )

/**
 * Ends the offers that a quote replaces, and their links: the customer accepts one of them, and one is counted. What they
 * have accepted meanwhile stands.
 */
export async function replaceOffers({ id, quoteNumber, replacesQuoteIds = [] }: Quote): Promise<void> {
  for (const olderId of replacesQuoteIds) {
    const older = getRecord(customerQuotes, olderId)
    if (older?.status !== 'sent') continue
    try {
      await closeLink(older, quoteNumber ?? undefined)
    } catch (error) {
      if (error instanceof AnsweredMeanwhile) continue
      throw error
    }
    const event = {
      id: stableId(`${olderId} replaced by ${id}`),
      at: nowIso(),
      action: 'superseded',
      byUid: actingUid(),
      details: { quoteNumber },
    }
    await writeQuote(olderId, (current) =>
      current.status === 'sent'
        ? withQuoteEvent({ ...current, status: 'superseded', publicToken: null }, event)
        : current,
    )
  }
}
