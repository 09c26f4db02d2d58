import { hashText } from '../../common/hashes'
import { answerProblem, plainSelections, type QuoteAnswer } from '../../common/sales/publicQuote'
import { applySelections, computeQuoteTotals } from '../../common/sales/quotes'
import { type Admits, type EdgeFunction, readInput } from '../src/functions/edgeFunction'
import { isDrawable } from '../src/public-documents/countPixels'
import { linkToPaper } from '../src/public-documents/quotePapers'
import type { VisitedQuote } from '../src/public-documents/visitedQuote'

/** Customers have no account: `linkId` proves that they knew the postal code. */
export const admits: Admits = 'anybody'

const messages = {
  closed: 'The postal code has to be entered again.',
  freibleibend: 'This quote only names a price. Ask the seller for a binding one.',
  undecided: 'A choice is missing.',
  terms: 'The terms were not accepted.',
  name: 'The name is missing.',
  signature: 'The drawn signature is no picture, or too large.',
  withdrawn: 'This quote was withdrawn.',
  changed: 'This quote has changed.',
  expired: 'This quote has expired.',
  other_answer: 'This quote was answered differently before.',
}

/** A refusal has status 200, so that the page reads the reason. */
const refuseAnswer = (code: keyof typeof messages) =>
  Response.json({ ok: false, code, error: messages[code] })

const textOf = (value: unknown, length: number) =>
  String(value ?? '')
    .trim()
    .slice(0, length)

/**
 * Takes the answer to a quote: {token, linkId, answer: "accepted" or "declined", alternatives, options, termsHash,
 * signerName, signature, declineReason}.
 */
const acceptQuote: EdgeFunction = async (request, { asService, networkAddress }) => {
  const input = await readInput(request)
  const token = textOf(input.token, 200)
  const link = { link_token_hash: await hashText(token) }
  const { data } = await asService
    .rpc('read_visited_quote', { ...link, proof: textOf(input.linkId, 200) })
    .throwOnError()
  if (!data) {
    // The seller may have ended the link while the customer was reading.
    const { data: found } = await asService
      .rpc('open_quote', { ...link, postal_code: null, address_hash: '' })
      .throwOnError()
    return refuseAnswer(found.state === 'withdrawn' ? 'withdrawn' : 'closed')
  }
  const visited = data as VisitedQuote & { checkedAt: string }
  const { quote } = visited
  const signature = input.signature ? String(input.signature) : null
  if (signature && (signature.length > 500_000 || !isDrawable(signature))) return refuseAnswer('signature')

  if (input.answer !== 'accepted' && input.answer !== 'declined') return refuseAnswer('undecided')

  const answer: QuoteAnswer = {
    answer: input.answer,
    alternatives: isTextRecord(input.alternatives) ? input.alternatives : {},
    options: Array.isArray(input.options) ? input.options.map(String) : [],
    signerName: textOf(input.signerName, 200),
    termsHash: textOf(input.termsHash, 64) || null,
  }
  const problem = answerProblem(quote, answer)
  if (problem) return refuseAnswer(problem)

  const isAccepted = answer.answer === 'accepted'
  const selections = isAccepted ? plainSelections(quote, answer) : { alternatives: {}, options: [] }
  const { total } = computeQuoteTotals(quote, { lineItems: applySelections(quote.lineItems, selections) })
  const { data: taken } = await asService
    .rpc('answer_quote', {
      p_uid: visited.uid,
      p_quote_id: visited.quoteId,
      p_answer: {
        answer: answer.answer,
        ...selections,
        content_hash: visited.contentHash,
        terms_hash: isAccepted ? (quote.terms?.hash ?? null) : null,
        decline_reason: isAccepted ? null : textOf(input.declineReason, 2000) || null,
        signer_name: answer.signerName || null,
        signature: isAccepted ? signature : null,
        code_checked_at: visited.checkedAt,
        address_hash: await hashText(`${token} ${networkAddress}`),
        browser_hash: await hashText(`${token} ${request.headers.get('user-agent') ?? ''}`),
      },
      p_total: total.toLocaleString(quote.language === 'en' ? 'en-GB' : 'de-DE', {
        style: 'currency',
        currency: quote.currency,
      }),
    })
    .throwOnError()
  if (taken.state !== 'answered') return refuseAnswer(taken.state)
  const retrievablePdfUrl = await linkToPaper(asService, { ...visited, event: taken.event })
  return Response.json({ ok: true, retrievablePdfUrl, answeredAt: taken.event.answered_at })
}
export default acceptQuote

const isTextRecord = (value: unknown): value is Record<string, string> =>
  !!value && typeof value === 'object' && Object.values(value).every((entry) => typeof entry === 'string')
