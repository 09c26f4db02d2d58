import { promisify } from 'node:util'
import { gunzip, gzip } from 'node:zlib'
import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { Env } from './caller'
import { Refusal } from './refusal'

const pack = promisify(gzip)
const unpack = promisify(gunzip)

/** In characters: a shorter answer fits into one packet of the network anyway. */
const worthPacking = 1000
/** In bytes, as much as what comes unpacked may have: a few kilobytes can hold gigabytes of blanks. */
const mostUnpacked = 10_000_000

/** Tells the application that it may send packed texts as well. */
export const takesPacked = { 'accept-encoding': 'gzip' }

/** The JSON of a request, which may have come packed. */
export async function readJson({ req }: Context<Env>) {
  if (req.header('content-encoding') !== 'gzip') return req.json()
  const text = await unpack(await req.arrayBuffer(), { maxOutputLength: mostUnpacked }).catch(({ code }) => {
    throw code === 'ERR_BUFFER_TOO_LARGE'
      ? new Refusal(413, '413', 'The body is too long.')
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
