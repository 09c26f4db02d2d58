import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { authStorage, sessionKey } from '@/data/auth/authStorage'
import { compressText } from '@/data/persistence/gzip'
import type { BackendConfig } from './backendConfig'
import { fetchAnswer } from './fetchAnswer'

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
  const isRefresh = address.includes('grant_type=refresh_token')
  if (isRefresh && !(isJson && (answer.ok || isFinal(answer.status))))
    throw new TypeError(`No answer to the refresh of the session (${answer.status})`)
  if (!answer.ok || !isJson) return answer
  const body = await answer.json()
  if (body?.access_token) delete body.expires_at
  return Response.json(body, { status: answer.status })
}

/** How a firewall answers that lets nothing packed through, and a server that can't read it. */
const mayMeanPacking = [400, 403, 406, 415]

function createFetch(): typeof fetch {
  /** The server says so with its answers. A hosted installation doesn't, and gets everything plain. */
  let unpacks = false
  let isPackingRefused = false
  async function sendToTable(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
    const short = unpacks && !isPackingRefused ? await packed(init) : null
    const answer = await fetchAnswer(input, short ?? asBlob(init))
    unpacks ||= answer.headers.get('accept-encoding') === 'gzip'
    if (!short || !mayMeanPacking.includes(answer.status)) return answer
    // Sent once more without packing: else sync would set aside what nothing is wrong with.
    const again = await fetchAnswer(input, asBlob(init))
    isPackingRefused = again.ok
    return again
  }
  return async (input, init) => {
    const address = String(input instanceof Request ? input.url : input)
    if (address.includes('/rest/v1/')) return sendToTable(input, init)
    const answer = await fetchAnswer(input, asBlob(init))
    return address.includes('/auth/v1/') ? readSession(answer, address) : answer
  }
}

const common = () => ({ db: { retry: false }, global: { fetch: createFetch() } })

export function createBackendClient({ backendUrl, anonKey }: BackendConfig): SupabaseClient {
  const client = createClient(backendUrl, anonKey, {
    ...common(),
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
