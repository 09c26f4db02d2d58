/*
 * Looks up a quote and its answer, and asks for a link to the PDF only if the quote was accepted.
 * In every other case the answer is the same 404, which does not tell which condition failed.
 */
import { type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { linkToPaper } from '../src/public-documents/quotePapers'

/** Tells sellers where the signed PDF of their quote is: {quoteId}. Nobody may have asked for it before. */
const signedQuote: EdgeFunction = async (request, { caller, asCaller, asService }) => {
  const { quoteId = '' } = await readInput(request)
  // Reads as the caller, so the caller's own rights decide what is found. No row gives null, while
  // a failed query throws.
  const read = (table: string) =>
    asCaller.from(table).select().eq('quote_id', String(quoteId)).maybeSingle().throwOnError()
  const [{ data: shown }, { data: event }] = await Promise.all([
    read('public_quotes'),
    read('quote_acceptance_events'),
  ])
  const url =
    caller && shown && event?.answer === 'accepted'
      ? await linkToPaper(asService, {
          uid: caller.uid,
          quoteId: shown.quote_id,
          quote: shown.quote,
          paper: shown.paper,
          event,
          lastDay: shown.last_day,
          contentHash: shown.content_hash,
        })
      : null
  return url ? Response.json({ url }) : refuse(404, 'not_found', 'There is no signed PDF of this quote.')
}
export default signedQuote
