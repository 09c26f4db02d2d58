/*
 * Carries a request to an AI provider, straight from the browser or by way of the `ai-proxy`
 * function, and turns the outcome into an `AiAnswer`. Both ways share `post`, which bounds the
 * time and throws if no response comes, and `readText`, which gets the text out of the provider's
 * JSON. The exported functions catch what is thrown, so callers look at `ok` and `code`.
 */
import { getAuthHeaders } from '@/data/auth'
import { functionsAddress, loadBackendConfig } from '@/data/backendClient'
import type { AiProviderId } from '@/data/records/preference-sections/ai'
import { ownValue } from '@/shared/utils/plain'
import { type AiFailure, extractAiResponseText, failureOfStatus } from '../answers'

export type AiAnswer = { ok: true; text: string } | { ok: false; code: AiFailure; status?: number }

interface DirectRequest {
  url: string
  headers: Record<string, string>
  body: object
  signal?: AbortSignal | undefined
}

const patience = 60_000

async function post({ url, headers, body, signal }: DirectRequest) {
  // Joins two reasons to stop, the timer and the caller's signal, into the one signal that `fetch`
  // gets.
  const own = new AbortController()
  const stop = () => own.abort()
  const timer = setTimeout(stop, patience)
  signal?.addEventListener('abort', stop)
  try {
    // A signal that was aborted before the listener was added fires no more event, so it has to be
    // checked here.
    signal?.throwIfAborted()
    const answer = await fetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(body),
      referrerPolicy: 'no-referrer',
      signal: own.signal,
    })
    // A body that is no JSON becomes null, so that the status can still be judged.
    const said: unknown = await answer.json().catch(() => null)
    return { ok: answer.ok, status: answer.status, body: said }
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}

/** No error of a request is logged: its text may quote the header with the key. */
const failureOf = (signal?: AbortSignal): AiAnswer => ({
  ok: false,
  code: signal?.aborted ? 'aborted' : 'network',
})

const readText = (provider: AiProviderId, body: unknown): AiAnswer => {
  const text = extractAiResponseText(provider, body)
  return text === null ? { ok: false, code: 'badResponse' } : { ok: true, text }
}

/** Asks a provider that browsers may ask. */
export async function generateViaDirectFetch(
  provider: AiProviderId,
  request: DirectRequest,
): Promise<AiAnswer> {
  try {
    const { ok, status, body } = await post(request)
    return ok ? readText(provider, body) : { ok, code: failureOfStatus(status), status }
  } catch {
    // Running out of the 60 seconds aborts the controller in `post`, not the caller's signal, so
    // it comes out as 'network'.
    return failureOf(request.signal)
  }
}

/** What our own server says, in distinction from the provider behind it. */
const isOwnRefusal = (body: unknown) =>
  ownValue(body, 'proxyError') !== undefined || typeof ownValue(body, 'code') === 'string'

/** Asks by way of our server, which hands the key on and keeps nothing. */
export async function generateViaAiProxy(
  provider: AiProviderId,
  { payload, signal }: { payload: object; signal?: AbortSignal | undefined },
  apiKey: string,
): Promise<AiAnswer> {
  try {
    const [session, backend] = await Promise.all([getAuthHeaders(), loadBackendConfig()])
    if (!session || !backend) return { ok: false, code: 'notSignedIn' }
    const { ok, status, body } = await post({
      url: `${functionsAddress(backend)}/ai-proxy`,
      headers: { ...session, 'x-ai-key': apiKey },
      body: { provider, payload },
      signal,
    })
    if (ok) return readText(provider, body)
    // Who refuses has to be settled before the status is read: a 401 from the provider goes to
    // `failureOfStatus`, while a 401 of our own server is about the session.
    if (!isOwnRefusal(body)) return { ok, code: failureOfStatus(status), status }
    if (status === 401) return { ok, code: 'notSignedIn', status }
    return { ok, code: status >= 500 ? 'unavailable' : 'badResponse', status }
  } catch {
    return failureOf(signal)
  }
}
