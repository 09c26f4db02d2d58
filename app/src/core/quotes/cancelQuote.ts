import { actingUid } from '@/data/auth'
import { buildQuoteStorno, canTransitionQuoteStatus, withQuoteEvent } from '@/data/quotes'
import { quoteCounterService } from '@/data/quotes/services/quoteCounterService'
import { customerQuotes } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { businessDay } from '../invoices'
import { addRecord, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { handInQuoteNumbers } from './handInQuoteNumbers'
import { hashQuote } from './hashQuote'

/**
 * Takes a sent quote back by another one with the next number. Both stay. A second device, or one whose answer was lost,
 * writes the same. Answers that number.
 */
export async function cancelQuote(id: string): Promise<string> {
  await loadRecords(customerQuotes)
  const original = getRecord(customerQuotes, id)
  if (!original || !canTransitionQuoteStatus(original.status, 'cancelled'))
    throw Object.assign(new Error('This quote cannot be cancelled'), { code: 'P0030' })
  const storno = buildQuoteStorno(original)
  await handInQuoteNumbers()
  const seal = await hashQuote(storno)
  const knowsAnswer = original.status === 'accepted'
  const issueDate = businessDay()
  const { quoteNumber, year } = await quoteCounterService.cancelQuote(id, storno.id, {
    seal,
    year: Number(issueDate.slice(0, 4)),
    knowsAnswer,
  })
  const at = nowIso()
  inOneStep(() => {
    const byUid = actingUid()
    updateRecord(
      customerQuotes,
      id,
      (quote) =>
        withQuoteEvent(
          { ...quote, status: 'cancelled', cancelledByQuoteId: storno.id },
          {
            id: stableId(`${storno.id} cancelled`),
            at,
            action: 'cancelled',
            byUid,
            details: { quoteNumber },
          },
        ),
      { isAutomatic: true },
    )
    if (!getRecord(customerQuotes, storno.id)) {
      addRecord(
        customerQuotes,
        {
          ...storno,
          quoteNumber,
          quoteNumberYear: year,
          issueDate,
          sentAt: at,
          createdAt: at,
        },
        { isAutomatic: true },
      )
    }
  })
  await whenSaved()
  return quoteNumber
}

/** A device got the number of a cancellation and died before it wrote that: any other one finishes it. */
export async function finishQuoteCancellations(): Promise<void> {
  await loadRecords(customerQuotes)
  for (const id of await quoteCounterService.listCancelled()) {
    if (canTransitionQuoteStatus(getRecord(customerQuotes, id)?.status, 'cancelled')) await cancelQuote(id)
  }
}
