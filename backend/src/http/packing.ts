import { promisify } from 'node:util'
import { gunzip, gzip } from 'node:zlib'
import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { Keys } from '../keys'
import { limits } from '../limits'
import { createGate } from '../threads/createGate'
import { type Env, readCaller } from './caller'
import { Refusal } from './refusal'

const pack = promisify(gzip)
const unpack = promisify(gunzip)

/** In characters: a shorter answer fits into one packet of the network anyway. */
const worthPacking = 1000

/** Tells the application that it may send packed texts as well. */
export const takesPacked = { 'accept-encoding': 'gzip' }

const isPacked = ({ req }: Context<Env>) => req.header('content-encoding') === 'gzip'
const tooLong = () => new Refusal(413, '413', 'The body is too long.')
const enter = createGate(limits.largeRequests)

/**
 * Lets in what may be large: a few kilobytes can hold gigabytes of blanks. Whoever isn't signed in has little to send. What
 * is large or packed waits for its turn once the whole of it is here, so that a slow network keeps nobody else waiting.
 */
export async function limitBody(context: Context<Env>, keys: Keys, next: () => Promise<void>): Promise<void> {
  const { role, sub } = await readCaller(context, keys)
  const most = role === 'anon' ? limits.strangersRows : limits.unpacked
  const length = Number(context.req.header('content-length') ?? 0)
  if (length > most) throw tooLong()
  if (!isPacked(context) && length <= limits.strangersRows) return next()
  context.set('mostUnpacked', most)
  // So little takes no time, and strangers must not stand in the way of those who wait for their turn.
  if (role === 'anon') return next()
  await context.req.arrayBuffer()
  return enter(next, sub)
}

/** The JSON of a request, which may have come packed. */
export async function readJson(context: Context<Env>) {
  if (!isPacked(context)) return context.req.json()
  const packed = await context.req.arrayBuffer()
  const text = await unpack(packed, { maxOutputLength: context.get('mostUnpacked') }).catch(({ code }) => {
    throw code === 'ERR_BUFFER_TOO_LARGE'
      ? tooLong()
      : new Refusal(400, 'validation_failed', 'The packed body is damaged.')
  })
  return JSON.parse(text.toString())
}

/** Long texts go packed to whoever can read that. */
export async function sendText(
  context: Context<Env>,
  text: string,
  status: ContentfulStatusCode,
  headers: Record<string, string>,
): Promise<Response> {
  const isPacked = text.length > worthPacking && /\bgzip\b/.test(context.req.header('accept-encoding') ?? '')
  if (!isPacked) return context.body(text, status, headers)
  // The quickest way leaves a fifth of most lists; a closer one would take longer than it saves.
  const packed = await pack(text, { level: 1 })
  return context.body(packed, status, { ...headers, 'content-encoding': 'gzip', vary: 'accept-encoding' })
}
