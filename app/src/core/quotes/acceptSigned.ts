import { applySelections, computeQuoteTotals, type Selections } from '@common/sales/quotes'
import { canTransitionQuoteStatus, withQuoteEvent } from '@/data/quotes'
import { customerQuotes, type Quote, type SignatureEnvelope } from '@/data/records/customerQuotes'
import { formatCurrency } from '@/shared/utils/currency'
import { stableId } from '@/shared/utils/stableId'
import { askCollab } from '../collab/askCollab'
import { getLoaded, getRecord, loadRecords, updateRecord } from '../records'
import { signatureOf } from './hashQuote'

interface Answer {
  /** "unpublished" has no link; others than "answered" mean that it can't be accepted any more. */
  state: string
  event?: { id: string; answered_at: string }
}

async function tellServer(quote: Quote, envelope: SignatureEnvelope, choices: Selections): Promise<Answer> {
  const { language, currency = 'EUR', lineItems = [] } = quote
  const { total } = computeQuoteTotals(quote, { lineItems: applySelections(lineItems, choices) })
  const { data } = await askCollab(async (client) =>
    client
      .rpc('accept_signed_quote', {
        p_quote_id: quote.id,
        p_answer: {
          ...choices,
          signer_name: envelope.signerName,
          signature: envelope.signatureImage,
        },
        p_total: formatCurrency(total, currency, { locale: language ?? 'de' }),
      })
      .throwOnError(),
  )
  return data as Answer
}

/**
 * Accepts a quote that was signed on screen, once it is sent. Where it has a link, the server decides: the customer may
 * have answered there. Answers false where it refuses; without a connection it throws, and the next one tries again.
 */
export async function acceptSigned(id: string): Promise<boolean> {
  const quote = getRecord(customerQuotes, id)
  if (quote?.status !== 'sent') return true
  const envelope = await signatureOf(quote)
  if (!envelope) return true
  const choices = { alternatives: {}, options: [], ...envelope.selections }
  const { state, event } = quote.publicToken
    ? await tellServer(quote, envelope, choices)
    : { state: 'unpublished' }
  if (state !== 'answered' && state !== 'unpublished') return false
  const at = event?.answered_at ?? envelope.signedAt ?? ''
  updateRecord(
    customerQuotes,
    id,
    (current): Quote =>
      canTransitionQuoteStatus(current.status, 'accepted')
        ? withQuoteEvent(
            {
              ...current,
              status: 'accepted',
              acceptedAt: at,
              acceptedAlternativeSelections: choices.alternatives ?? {},
              acceptedOptionalSelections: choices.options ?? [],
            },
            { id: event?.id ?? stableId(`${envelope.id} accepted`), at, action: 'accepted' },
          )
        : current,
    { isAutomatic: true },
  )
  return true
}

/** Accepts all signed quotes that wait for it, such as after a day without a connection. */
export async function acceptSignedQuotes(): Promise<void> {
  await loadRecords(customerQuotes)
  const waiting = getLoaded(customerQuotes).filter(
    ({ status, signatureEnvelope }) => status === 'sent' && signatureEnvelope?.status === 'signed',
  )
  for (const { id } of waiting) await acceptSigned(id)
}
