import type { FeedConfig } from '../../common/calendar/feed'
import { writeFeed } from '../src/calendar/writeFeed'
import { type Admits, type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'

/** Calendar applications have no account here: the token in the address is the key. It is written to no log. */
export const admits: Admits = 'anybody'
export const method = 'GET'

/** Gives calendar applications the days and events of whoever made the address: `?token=`. */
const calendarFeed: EdgeFunction = async (request, { asService }) => {
  const token = new URL(request.url).searchParams.get('token') ?? ''
  const missing = refuse(404, 'not_found', 'There is no such calendar.')
  if (!/^[0-9a-f]{64}$/.test(token)) return missing
  const { data, error } = await asService.rpc('read_calendar_feed', { feed_token: token })
  if (error) return refuseLike(error)
  if (!data) return missing
  const { name, config, records } = data as {
    name: string
    config: FeedConfig
    records: Record<string, unknown>
  }
  return new Response(await writeFeed(name || 'Kelvora', config, records), {
    headers: {
      'content-type': 'text/calendar; charset=utf-8',
      'content-disposition': 'inline; filename="kelvora.ics"',
      'cache-control': 'private, no-cache',
    },
  })
}
export default calendarFeed
