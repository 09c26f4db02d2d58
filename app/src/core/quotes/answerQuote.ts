import { isDecided, type Selections } from '@common/sales/quotes'
import { actingUid } from '@/data/auth'
import { canTransitionQuoteStatus, withQuoteEvent } from '@/data/quotes'
import { extendQuoteLink, withdrawQuoteLink } from '@/data/quotes/public/quoteLinks'
import type { Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { askCollab } from '../collab/askCollab'
import { keepQuotePdf } from './quoteFiles'
import { writeQuote } from './sendSteps'

/** Thrown when the customer has answered at the link meanwhile. That answer stands, and is on its way here. */
export class AnsweredMeanwhile extends Error {}

/** Another answer at the link would contradict what somebody says here, so that link ends first. */
export async function closeLink({ id, publicToken }: Quote, replacedBy?: string): Promise<void> {
  if (!publicToken) return
  const answers = await askCollab(async (client) => {
    await withdrawQuoteLink(client, id, replacedBy)
    return client.from('quote_acceptance_events').select('id').eq('quote_id', id).throwOnError()
  })
  if (answers.data?.length) throw new AnsweredMeanwhile()
}

/** Notes that the customer accepted by telephone, in a mail or on paper. */
export async function acceptByHand(quote: Quote, selections: Selections): Promise<void> {
  if (!isDecided(quote.lineItems ?? [], selections)) throw new Error('The customer has not chosen yet')
  await closeLink(quote)
  const at = nowIso()
  await writeQuote(quote.id, (current) =>
    canTransitionQuoteStatus(current.status, 'accepted')
      ? withQuoteEvent(
          {
            ...current,
            status: 'accepted',
            acceptedAt: at,
            publicToken: null,
            acceptedAlternativeSelections: selections.alternatives ?? {},
            acceptedOptionalSelections: selections.options ?? [],
          },
          { at, action: 'accepted', byUid: actingUid(), details: { byHand: true } },
        )
      : current,
  )
}

export async function declineByHand(quote: Quote, reason: string): Promise<void> {
  await closeLink(quote)
  const at = nowIso()
  await writeQuote(quote.id, (current) =>
    canTransitionQuoteStatus(current.status, 'declined')
      ? withQuoteEvent(
          { ...current, status: 'declined', declinedAt: at, publicToken: null, declineReason: reason },
          {
            at,
            action: 'declined',
            byUid: actingUid(),
            details: { byHand: true, ...(reason && { reason }) },
          },
        )
      : current,
  )
}

/** Gives a quote that nobody has answered a new last day. Number and link stay. */
export async function renewQuote(quote: Quote, validUntil: string): Promise<void> {
  const { id, publicToken } = quote
  const paper = await keepQuotePdf({ ...quote, validUntil })
  if (publicToken) {
    await askCollab((client) =>
      extendQuoteLink(client, { uid: actingUid(), quoteId: id, lastDay: validUntil, paper }),
    ).catch((error: unknown) => {
      throw (error as { code?: string }).code === 'closed' ? new AnsweredMeanwhile() : error
    })
  }
  await writeQuote(id, (current) =>
    current.status === 'sent' || current.status === 'expired'
      ? withQuoteEvent(
          { ...current, validUntil, status: 'sent' },
          { at: nowIso(), action: 'renewed', byUid: actingUid(), details: { validUntil } },
        )
      : current,
  )
}
