import type { SupabaseClient } from '@supabase/supabase-js'
import { toHex } from '../../../common/toHex'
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

/** The seller may have put another file in the place of what the customer accepted: nobody has signed that one. */
async function readAcceptedPaper(asService: SupabaseClient, { uid, quoteId, paper }: VisitedQuote) {
  const { data: sent, error } = await asService.storage.from(papers).download(paper)
  if (error) throw error
  const bytes = await sent.arrayBuffer()
  // Asked after the download, so that no other file comes in between.
  const { data: isSame } = await asService
    .rpc('is_accepted_paper', { p_uid: uid, p_quote_id: quoteId })
    .throwOnError()
  // Earlier answers don't note their file, but its name is its hash.
  const hash = toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)))
  if (isSame ?? paper.endsWith(`/${hash}.pdf`)) return bytes
  throw new Error('The PDF is no longer the one that was accepted')
}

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
    const file = await makeInThread([await readAcceptedPaper(asService, visited), visited.quote, event])
    const stored = await bucket.upload(signed, file, { contentType: 'application/pdf' })
    // Another device may have asked at the same moment. The first file stays, as its address is out already.
    if (stored.error && stored.error.statusCode !== '409') throw stored.error
    await asService
      .rpc('own_signed_quote', { p_uid: visited.uid, p_quote_id: visited.quoteId })
      .throwOnError()
  } catch (error) {
    console.error('The signed PDF of a quote was not made:', error)
    return null
  }
  return (await bucket.createSignedUrl(signed, 30 * day)).data?.signedUrl ?? null
}
