import type { SupabaseClient } from '@supabase/supabase-js'
import { limits } from '../limits'
import { createThreads } from '../threads/createThreads'
import type { makeSignedQuote } from './signedQuote'
import signedQuoteThread from './signedQuoteThread?program'
import type { VisitedQuote } from './visitedQuote'

const papers = 'quote-papers'
const day = 24 * 3600
const makeInThread = createThreads<Parameters<typeof makeSignedQuote>, Uint8Array>(
  signedQuoteThread,
  limits.signedQuotes,
)

/**
 * Where the customer downloads the PDF: as it was sent, and after their yes with one more page that says so. That one
 * is made when it is first asked for, so an answer never gets lost with it. Null where the file can't be made or found.
 */
export async function linkToPaper(asService: SupabaseClient, visited: VisitedQuote): Promise<string | null> {
  const bucket = asService.storage.from(papers)
  const { event, paper } = visited
  if (event?.answer !== 'accepted') return (await bucket.createSignedUrl(paper, day)).data?.signedUrl ?? null
  const signed = `${visited.uid}/${visited.quoteId}/signed.pdf`
  const known = await bucket.createSignedUrl(signed, 30 * day)
  if (known.data) return known.data.signedUrl
  try {
    const { data: sent, error } = await bucket.download(paper)
    if (error) throw error
    const file = await makeInThread([await sent.arrayBuffer(), visited.quote, event])
    const stored = await bucket.upload(signed, file, { contentType: 'application/pdf', upsert: true })
    if (stored.error) throw stored.error
    await asService
      .rpc('own_signed_quote', { p_uid: visited.uid, p_quote_id: visited.quoteId })
      .throwOnError()
  } catch (error) {
    console.error('The signed PDF of a quote was not made:', error)
    return null
  }
  return (await bucket.createSignedUrl(signed, 30 * day)).data?.signedUrl ?? null
}
