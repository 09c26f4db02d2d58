import { matchesWebhookToken, webhookPrefixLength, webhookScope } from '../../common/webhookToken'
import { type Admits, type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'
import { readOffshootEvent } from '../src/functions/readOffshootEvent'

export const admits: Admits = 'key'

const mostEvents = 50
const mostBytes = 64 * 1024

/** The notifier script of Offshoot reports how cards are copied: `{events}`, with a key of its owner. */
const offshootWebhook: EdgeFunction = async (request, { asService }) => {
  const token = /^Bearer ([\w-]{20,200})$/i.exec(request.headers.get('authorization') ?? '')?.[1] ?? ''
  const { data: keys, error } = await asService
    .from('user_api_keys')
    .select('user_id, token_hash')
    .eq('scope', webhookScope)
    .eq('token_prefix', token.slice(0, webhookPrefixLength))
    .is('revoked_at', null)
  if (error) return refuseLike(error)
  const matches = await Promise.all(
    keys.map(async (key) => token !== '' && (await matchesWebhookToken(token, key.token_hash))),
  )
  const key = keys.find((_, index) => matches[index])
  if (!key) return refuse(401, 'no_authorization', 'This key is unknown, or was revoked.')

  const body = new Uint8Array(await request.arrayBuffer())
  if (body.length > mostBytes) return refuse(413, 'too_large', 'Send at most 64 kB at once.')
  const events = readEvents(body)
  if (!events) return refuse(400, 'validation_failed', 'The body has to be {"events": […]}.')
  if (events.length > mostEvents) return refuse(413, 'too_many', `Send at most ${mostEvents} events at once.`)

  const rows = (await Promise.all(events.map(readOffshootEvent))).filter((row) => row !== null)
  const kept = await asService.rpc('keep_offshoot_events', { person: key.user_id, events: rows })
  // A refused event that is sent again would be refused again, and hold up what comes after it.
  if (/^2[23]/.test(kept.error?.code ?? ''))
    return refuse(400, 'validation_failed', 'These events can’t be kept.')
  if (kept.error) return refuseLike(kept.error)
  if (kept.data === null)
    return refuse(403, 'CONSENT_REQUIRED', 'Cloud sync is off: the server keeps no data of this account.')
  return Response.json({ received: events.length, kept: kept.data })
}
export default offshootWebhook

function readEvents(body: Uint8Array): unknown[] | null {
  try {
    const { events } = JSON.parse(new TextDecoder().decode(body)) ?? {}
    return Array.isArray(events) ? events : null
  } catch {
    return null
  }
}
