import type { EdgeFunction } from '../src/functions/edgeFunction'

const standardAddress = 'https://api.openai.com/v1/chat/completions'
/** The longest request in characters: a receipt with its photo has a fourth of it. */
const longestInput = 2_000_000
const patience = 60_000

/** A failure of this relay, which must not pass for one of the provider. */
const fail = (status: number, proxyError: string) => Response.json({ proxyError }, { status })

/**
 * Hands {provider: "openai", payload} on with the caller's own key, since browsers may not ask that provider. It goes to
 * one address alone, and neither key nor content is kept or logged.
 */
const aiProxy: EdgeFunction = async (request, { setting }) => {
  const address = setting('OPENAI_URL') || standardAddress
  if (address === 'off') return fail(501, 'not_set_up')
  const text = await request.text()
  if (text.length > longestInput) return fail(413, 'too_large')
  const key = request.headers.get('x-ai-key')
  let input: { provider?: unknown; payload?: unknown } | null = null
  try {
    input = JSON.parse(text)
  } catch {
    // Refused below, without a word of it in any log.
  }
  const payload = input?.payload
  if (input?.provider !== 'openai' || !key || !payload || typeof payload !== 'object')
    return fail(400, 'validation_failed')
  try {
    const answer = await fetch(address, {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization: `Bearer ${key}` },
      body: JSON.stringify(payload),
      redirect: 'error', // The key must not follow the provider to another address.
      signal: AbortSignal.timeout(patience),
    })
    return new Response(await answer.text(), {
      status: answer.status,
      headers: { 'content-type': 'application/json', 'cache-control': 'no-store' },
    })
  } catch {
    return fail(502, 'no_answer')
  }
}
export default aiProxy
