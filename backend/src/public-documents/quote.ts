import { hashText } from '../../../common/hashes'
import { networkOf } from '../functions/truncateAddress'
import type { OpenPublicDocument } from './publicDocument'
import { linkToPaper } from './quotePapers'
import type { VisitedQuote } from './visitedQuote'

const refusals = new Map<string, [status: number, message: string]>([
  ['missing', [404, 'There is no such link.']],
  ['withdrawn', [410, 'This link was withdrawn.']],
  ['expired', [410, 'This link has expired.']],
  ['wrong', [401, 'The postal code is wrong.']],
  ['locked', [429, 'Too many wrong postal codes. Try again later.']],
])

const initialsOf = (name: unknown) =>
  String(name ?? '')
    .split(/[\s-]+/)
    .map((word) => /^\p{L}/u.exec(word)?.[0] ?? '')
    .join('')
    .slice(0, 2)
    .toUpperCase() || null

/** {token} tells whose quote it is; with {postalCode} it answers the quote, and `linkId`, with which it can be answered. */
const openQuote: OpenPublicDocument = async ({ asService, networkAddress, input }) => {
  const token = String(input.token ?? '').slice(0, 200)
  const { data } = await asService
    .rpc('open_quote', {
      link_token_hash: await hashText(token),
      postal_code: typeof input.postalCode === 'string' ? input.postalCode.slice(0, 50) : null,
      // Hashed with the token: only who has the link can tell the address from it.
      address_hash: await hashText(`${token} ${networkOf(networkAddress)}`),
    })
    .throwOnError()
  const refusal = refusals.get(data.state)
  if (refusal) {
    return Response.json(
      {
        valid: false,
        locked: data.state === 'locked',
        code: data.state,
        error: refusal[1],
        ...(data.replacedBy && { replacedBy: data.replacedBy }),
      },
      { status: refusal[0], headers: data.seconds ? { 'retry-after': String(data.seconds) } : {} },
    )
  }
  if (data.state === 'closed') {
    return Response.json({
      valid: false,
      requiresPostalCode: true,
      customerInitials: initialsOf(data.customer),
      operatorCompanyName: data.seller ?? '',
    })
  }
  const visited = data as VisitedQuote & { linkId: string; isCancelled: boolean }
  const { event } = visited
  return Response.json({
    valid: true,
    quote: visited.quote,
    linkId: visited.linkId,
    lastDay: visited.lastDay,
    pdfUrl: await linkToPaper(asService, visited),
    answer: event && {
      answer: event.answer,
      alternatives: event.alternatives,
      options: event.options,
      answeredAt: event.answered_at,
      isCancelled: visited.isCancelled,
    },
  })
}
export default openQuote
