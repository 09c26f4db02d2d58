import { actingUid } from '@/data/auth'
import { isThen, listStatusOf, periodOf, withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, updateRecord } from '../records'
import { AnsweredMeanwhile, closeLink } from './answerQuote'
import { isSameCustomer, isWrittenFrom } from './replaceOrder'
import { writeQuote } from './sendSteps'

/** Whether a quote is most likely for the next job of its customer, though it was written from the other one. */
export const isForOtherDays = (quote: Quote, other: Quote): boolean =>
  !!periodOf(quote).start && !!periodOf(other).start && !isThen(quote, other)

/**
 * Quotes that the customer can still accept, and from which this one was written: its earlier versions. Where none is for the
 * same days, the shoot may have moved, so those of other days are answered.
 */
export function findOlderOffers(quote: Quote, quotes: readonly Quote[], today: string): readonly Quote[] {
  const older = quotes.filter(
    (other) =>
      other.id !== quote.id &&
      !other.deletedAt &&
      listStatusOf(other, today) === 'sent' &&
      isSameCustomer(quote, other) &&
      isWrittenFrom(quote, other),
  )
  const ofSameDays = older.filter((other) => !isForOtherDays(quote, other))
  return ofSameDays.length ? ofSameDays : older
}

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
