import { getCurrentUid } from '@/data/auth'
import { canTransitionQuoteStatus, fillTerms, withQuoteEvent, withQuoteTotals } from '@/data/quotes'
import { publishQuote } from '@/data/quotes/public/quoteLinks'
import { quoteCounterService } from '@/data/quotes/services/quoteCounterService'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { askCollab } from '../collab/askCollab'
import { seriesOf } from '../companies'
import { businessDay, businessZone } from '../invoices'
import { updateRecord } from '../records'
import { whenSaved } from '../state'
import { withContractType } from './contractType'
import { handInQuoteNumbers } from './handInQuoteNumbers'
import { hashQuote } from './hashQuote'
import { lastDayFrom } from './newQuote'
import { keepQuotePdf, paperNameOf } from './quoteFiles'
import { collectQuotePaper } from './quotePaper'
import { getQuoteSettings } from './quoteSettings'
import { keepTerms, readTerms } from './quoteTerms'

export const isPending = (quote: Quote | undefined): quote is Quote & { status: 'pending' } =>
  quote?.status === 'pending'

/** Changes a quote, keeps that on the device, and answers it. */
export async function writeQuote(id: string, edit: (quote: Quote) => Quote): Promise<Quote | undefined> {
  const quote = updateRecord(customerQuotes, id, edit, { isAutomatic: true })
  await whenSaved()
  return quote
}

/** The terms as the paper has them. A signature stands for the version that was there before. */
async function fillQuoteTerms(
  quote: Quote,
): Promise<Pick<Quote, 'agbAttachmentId' | 'writtenTermsId'> | undefined> {
  const { agbAttachmentId, signatureEnvelope } = quote
  const text = await readTerms(agbAttachmentId)
  const filled = text && fillTerms(text, quote)
  if (!filled || filled === text || signatureEnvelope?.status === 'signed') return undefined
  return { agbAttachmentId: await keepTerms(filled), writtenTermsId: agbAttachmentId }
}

/** Gives a quote its number. Its contents close before: it may have one as soon as anybody asks, answer or not. */
export async function numberQuote(quote: Quote, year: number): Promise<Quote | undefined> {
  if (quote.quoteNumber) return quote
  const { companyId, prefix } = seriesOf(quote)
  if (prefix === undefined) throw new Error('The company of this quote is not on this device yet')
  const today = businessDay()
  const terms = await fillQuoteTerms(quote)
  const asked = await writeQuote(quote.id, (current) =>
    isPending(current) && !current.numberRequestedAt
      ? {
          ...withQuoteTotals(withContractType(current)),
          ...terms,
          numberRequestedAt: nowIso(),
          ...((current.validUntil ?? '') < today && { validUntil: lastDayFrom(today, current) }),
        }
      : current,
  )
  if (!isPending(asked)) return asked
  await handInQuoteNumbers()
  const number = await quoteCounterService.issueQuoteNumber({
    documentId: asked.id,
    seal: await hashQuote(asked),
    companyId,
    year,
    prefix: getQuoteSettings(asked).numberPrefix,
  })
  return writeQuote(asked.id, (current) =>
    isPending(current)
      ? {
          ...current,
          quoteNumber: number.quoteNumber,
          quoteNumberYear: number.year,
          sentAt: current.sentAt ?? nowIso(),
        }
      : current,
  )
}

/** Why a customer gets no link. The quote is sent all the same, with its PDF. */
const noLink = ['no_postal_code', '42501']

export async function publish(quote: Quote): Promise<Quote | undefined> {
  const uid = getCurrentUid()
  const [paper, contentHash, source] = await Promise.all([
    keepQuotePdf(quote),
    hashQuote(quote),
    collectQuotePaper(quote),
  ])
  if (!uid) return quote
  const { paymentMethods, deliveryLimits } = getQuoteSettings(quote)
  try {
    const publicToken = await askCollab((client) =>
      publishQuote(client, {
        ...source,
        uid,
        paper,
        contentHash,
        paymentMethods,
        deliveryLimits,
        token: quote.publicToken,
        timeZone: businessZone() ?? Intl.DateTimeFormat().resolvedOptions().timeZone,
      }),
    )
    return writeQuote(quote.id, (current) => ({ ...current, publicToken }))
  } catch (error) {
    const { code = '' } = error as { code?: string }
    if (code === 'link_ended') await writeQuote(quote.id, (current) => ({ ...current, publicToken: null }))
    if (!noLink.includes(code)) throw error
    return quote
  }
}

export async function markSent(quote: Quote): Promise<Quote | undefined> {
  const contentHashAtSent = await hashQuote(quote)
  return writeQuote(quote.id, (current) => {
    if (!canTransitionQuoteStatus(current.status, 'sent')) return current
    const { agbAttachmentId, sentAt, ownerUid } = current
    const sent: Quote = {
      ...current,
      status: 'sent',
      contentHashAtSent,
      sentPaper: paperNameOf(current, 'sentPaper'),
      // The id of the terms is the hash of their text.
      ...(agbAttachmentId && { agbContentHashAtSent: agbAttachmentId }),
    }
    return withQuoteEvent(sent, {
      id: stableId(`quote ${current.id} sent`),
      at: sentAt ?? nowIso(),
      action: 'sent',
      ...(ownerUid && { byUid: ownerUid }),
    })
  })
}
