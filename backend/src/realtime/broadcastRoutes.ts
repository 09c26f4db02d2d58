import { type Context, Hono } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { type Env, readBody } from '../http/caller'
import { toRefusal } from '../http/refusal'
import type { SentMessage } from './socket'

const tokenOf = ({ req }: Context<Env>) =>
  req.header('authorization')?.replace(/^Bearer /i, '') ?? req.header('apikey') ?? ''

/** Messages of devices that are on no channel themselves: several at once, or one whose place the address names. */
export function createBroadcastRoutes(broadcast: (token: string, message: SentMessage) => Promise<void>) {
  const routes = new Hono<Env>()
  routes.onError((error, context) => {
    const { status, code, message } = toRefusal(error)
    return context.json({ code, message }, status as ContentfulStatusCode)
  })
  routes.post('/api/broadcast', async (context) => {
    const { messages } = await readBody(context)
    for (const { topic, event, payload, private: isPrivate } of Array.isArray(messages) ? messages : []) {
      await broadcast(tokenOf(context), {
        name: String(topic),
        isPrivate: isPrivate === true,
        event: String(event),
        payload,
      })
    }
    return context.body(null, 202)
  })
  routes.post('/api/broadcast/:topic/events/:event', async (context) => {
    const { topic, event } = context.req.param()
    const isPrivate = context.req.query('private') === 'true'
    const isBinary = context.req.header('content-type')?.startsWith('application/octet-stream')
    const payload = isBinary ? Buffer.from(await context.req.arrayBuffer()) : await context.req.json()
    await broadcast(tokenOf(context), { name: topic, isPrivate, event, payload })
    return context.body(null, 202)
  })
  return routes
}
