import { promisify } from 'node:util'
import { gunzip, gzip } from 'node:zlib'
import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { Keys } from '../keys'
import { limits } from '../limits'
import { createGate } from '../threads/createGate'
import { createThreads } from '../threads/createThreads'
import { type Env, readCaller } from './caller'
import { Refusal } from './refusal'
import type { ReadRows, RowsJob } from './rowsThread'
import rowsThread from './rowsThread?program'
import { describeRows } from './sentRows'

const pack = promisify(gzip)
const unpack = promisify(gunzip)

/** In characters: a shorter answer fits into one packet of the network anyway. */
const worthPacking = 1000

/** Tells the application that it may send packed texts as well. */
export const takesPacked = { 'accept-encoding': 'gzip' }

const isPacked = ({ req }: Context<Env>) => req.header('content-encoding') === 'gzip'
const tooLong = () => new Refusal(413, '413', 'The body is too long.')
const invalid = (message: string) => new Refusal(400, 'validation_failed', message)
const enter = createGate(limits.largeRequests)
const askThread = createThreads<RowsJob, ReadRows>(rowsThread, limits.largeTexts)

/** The text of a small request, or nothing: a few kilobytes can hold gigabytes of blanks. */
async function readSmall(context: Context<Env>, bytes: Uint8Array): Promise<string | undefined> {
  if (bytes.length > limits.smallRequest) return undefined
  if (!isPacked(context)) return new TextDecoder().decode(bytes)
  const text = await unpack(bytes, { maxOutputLength: limits.smallRequest }).catch(({ code }) => {
    if (code === 'ERR_BUFFER_TOO_LARGE') return undefined
    throw invalid('The packed body is damaged.')
  })
  return text?.toString()
}

/**
 * Lets in what may be large. Whoever isn't signed in has little to send. Only what is large waits for its turn, once the
 * whole of it is here, so that a slow network keeps nobody else waiting.
 */
export async function limitBody(context: Context<Env>, keys: Keys, next: () => Promise<void>): Promise<void> {
  const { role, sub } = await readCaller(context, keys)
  if (/^(GET|HEAD|DELETE)$/.test(context.req.method)) return next()
  const most = role === 'anon' ? limits.strangersRows : limits.unpacked
  if (Number(context.req.header('content-length') ?? 0) > most) throw tooLong()
  const bytes = new Uint8Array(await context.req.arrayBuffer())
  const text = await readSmall(context, bytes)
  if (text !== undefined) {
    context.set('readRows', async () => describeRows(text))
    return next()
  }
  context.set('readRows', async () => {
    const rows = await askThread({ bytes, isPacked: isPacked(context), most })
    if (!('fault' in rows)) return rows
    throw rows.fault === 'too long' ? tooLong() : invalid(`The body is ${rows.fault}.`)
  })
  return enter(next, sub ?? role)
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
