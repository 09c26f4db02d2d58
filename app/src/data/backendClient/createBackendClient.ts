import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { authStorage, sessionKey } from '@/data/auth/authStorage'
import { readStoredSession } from '@/data/auth/storedSession'
import { compressText } from '@/data/persistence/gzip'
import type { BackendConfig } from './backendConfig'
import { expectAnswer } from './fetchAnswer'
import { patience } from './patience'

const addressOf = (input: RequestInfo | URL): string => String(input instanceof Request ? input.url : input)

const isRefresh = (address: string) => address.includes('grant_type=refresh_token')

const isFinal = (status: number) => [400, 401, 403, 404, 422].includes(status)

const longText = 50_000

/** A shorter one fits into one packet of the network anyway. */
const worthPacking = 1000

/** The browser reads a blob beside the page, which a long text would hold up. */
const asBlob = (init?: RequestInit): RequestInit | undefined =>
  typeof init?.body === 'string' && init.body.length > longText
    ? { ...init, body: new Blob([init.body]) }
    : init

/** Packs a request; null where that is not worth it. */
async function packed({ body, ...init }: RequestInit = {}): Promise<RequestInit | null> {
  if (typeof body !== 'string' || body.length <= worthPacking || typeof CompressionStream === 'undefined')
    return null
  const headers = new Headers(init.headers)
  headers.set('content-encoding', 'gzip')
  return { ...init, headers, body: await compressText(body) }
}

/**
 * Sessions are counted on the device's own clock: with a fixed time of the server, a clock that runs ahead would ask
 * for a new token at every call. And only a plain refusal ends a session, never a busy server or a hotel's login page.
 */
async function readSession(answer: Response, address: string): Promise<Response> {
  const isJson = answer.headers.get('content-type')?.includes('json')
  if (isRefresh(address) && !(isJson && (answer.ok || isFinal(answer.status))))
    throw new TypeError(`No answer to the refresh of the session (${answer.status})`)
  if (!answer.ok || !isJson) return answer
  const body = await answer.json()
  if (body?.access_token) delete body.expires_at
  return Response.json(body, { status: answer.status })
}

/** How a firewall answers that lets nothing packed through, and a server that can't read it. */
const mayMeanPacking = [400, 403, 406, 415]

/** Files can't be packed, as texts are. */
const packedShare = 5

/** Files travel in forms, and those of mails by themselves. */
function sizeOf(body: RequestInit['body']): number {
  const parts = body instanceof FormData ? [...body.values()] : [body]
  return parts.reduce((sum, part) => {
    if (part instanceof ArrayBuffer) return sum + part.byteLength
    return part instanceof Blob ? sum + part.size : sum
  }, 0)
}

/** The client tries again by itself within half a minute, and then not for a whole one. */
const longestRefreshMs = 20_000

/**
 * Everything waits for a new token, and each file for the one before. A download may take long, and holds nobody up.
 */
function withPatience(address: string, init?: RequestInit): RequestInit | undefined {
  if (isRefresh(address)) return { ...init, signal: AbortSignal.timeout(longestRefreshMs) }
  const isUpload = address.includes('/storage/v1/') && init?.body
  if (init?.signal || !(isUpload || address.includes('/auth/v1/'))) return init
  return { ...init, signal: patience(sizeOf(init?.body) * packedShare) }
}

function createFetch(): typeof fetch {
  /** The server says so with its answers. A hosted installation doesn't, and gets everything plain. */
  let unpacks = false
  let isPackingRefused = false
  async function sendToTable(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
    const short = unpacks && !isPackingRefused ? await packed(init) : null
    const answer = await fetch(input, short ?? asBlob(init))
    unpacks ||= answer.headers.get('accept-encoding') === 'gzip'
    if (!short || !mayMeanPacking.includes(answer.status)) return answer
    // Sent once more without packing: else sync would set aside what nothing is wrong with.
    const again = await fetch(input, asBlob(init))
    isPackingRefused = again.ok
    return again
  }
  return async (input, init) => {
    const address = addressOf(input)
    if (address.includes('/rest/v1/')) return expectAnswer(await sendToTable(input, init), address)
    const answer = expectAnswer(await fetch(input, asBlob(withPatience(address, init))), address)
    return address.includes('/auth/v1/') ? readSession(answer, address) : answer
  }
}

const common = () => ({ db: { retry: false }, global: { fetch: createFetch() } })

/**
 * Without a new token the client asks as if nobody were signed in. The server then refuses, and people read that their
 * session has ended, while there is only no network yet.
 */
function createFetchAsPerson(anonKey: string): typeof fetch {
  const send = createFetch()
  return async (input, init) => {
    const isAnonymous = new Headers(init?.headers).get('authorization') === `Bearer ${anonKey}`
    const isAuth = addressOf(input).includes('/auth/v1/')
    if (isAnonymous && !isAuth && (await readStoredSession()))
      throw new TypeError('Failed to fetch: the session has no new token yet')
    return send(input, init)
  }
}

export function createBackendClient({ backendUrl, anonKey }: BackendConfig): SupabaseClient {
  const client = createClient(backendUrl, anonKey, {
    ...common(),
    global: { fetch: createFetchAsPerson(anonKey) },
    // Never signs in by what stands in an address: anybody can send a link.
    auth: { storage: authStorage, storageKey: sessionKey, detectSessionInUrl: false },
  })
  client.auth.onAuthStateChange((event) => {
    // The open socket would keep the token from before the second factor, which sees nothing.
    if (event === 'MFA_CHALLENGE_VERIFIED') void client.realtime.setAuth()
  })
  return client
}

export const createSeparateClient = ({ backendUrl, anonKey }: BackendConfig): SupabaseClient =>
  createClient(backendUrl, anonKey, {
    ...common(),
    auth: {
      persistSession: false,
      autoRefreshToken: false,
      detectSessionInUrl: false,
      storageKey: `${sessionKey}-separate`,
    },
  })
