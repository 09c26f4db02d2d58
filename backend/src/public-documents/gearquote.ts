import { hashText } from '../../../common/hashes'
import type { DocumentRequest, OpenPublicDocument } from './publicDocument'

const refusals = new Map<string, [status: number, message: string]>([
  ['missing', [404, 'There is no such link.']],
  ['replaced', [404, 'There is a newer quote.']],
  ['expired', [410, 'This link has expired.']],
])

/** The token of the link is all that its reader has to know; the database has only its hash. */
export async function askGearQuote(
  { asService, networkAddress, input }: DocumentRequest,
  procedure: 'open_gear_quote' | 'answer_gear_quote',
  more: object = {},
): Promise<Response> {
  const link_token_hash = await hashText(typeof input.token === 'string' ? input.token.slice(0, 200) : '')
  const { data, error } = await asService.rpc(procedure, {
    link_token_hash,
    address: networkAddress,
    ...more,
  })
  if (error?.code === 'over_request_rate_limit')
    return Response.json({ valid: false, code: 'locked', error: error.message }, { status: 429 })
  if (error) throw error
  const refusal = refusals.get(data.state)
  return refusal
    ? Response.json({ valid: false, code: data.state, error: refusal[1] }, { status: refusal[0] })
    : Response.json({ valid: true, ...data })
}

/** {token} answers the quote that somebody got for gear, also after they have answered it. */
const openGearQuote: OpenPublicDocument = (request) => askGearQuote(request, 'open_gear_quote')
export default openGearQuote
