import type { Session } from '@supabase/supabase-js'
import { fetchAnswer, functionsAddress, loadBackendClient, loadBackendConfig } from '@/data/backendClient'
import { readStoredSession } from './storedSession'

const neededSeconds = 60
const lastsLongEnough = ({ expires_at: end }: Session) =>
  !end || end - Math.floor(Date.now() / 1000) >= neededSeconds

/** The session, with a token that is good for at least another minute. */
export async function getFreshSession(): Promise<Session> {
  const session = await readStoredSession()
  if (session && lastsLongEnough(session)) return session
  if (session && navigator.onLine !== false) {
    const client = await loadBackendClient()
    const answer = await client?.auth.refreshSession()
    if (answer?.data.session?.access_token) return answer.data.session
    // Another tab may have been faster: then its token counts.
    const renewed = await readStoredSession()
    if (renewed && lastsLongEnough(renewed)) return renewed
  }
  throw new Error('No authenticated session')
}

/** Headers by which the backend knows who asks; null when nobody is signed in. */
export async function getAuthHeaders(): Promise<{ Authorization: string; apikey: string } | null> {
  if (!(await readStoredSession())) return null
  const [session, backend] = await Promise.all([getFreshSession(), loadBackendConfig()])
  return backend && { Authorization: `Bearer ${session.access_token}`, apikey: backend.anonKey }
}

/** What a function of the backend answers when it refuses. */
export class EdgeFunctionError extends Error {
  readonly status: number
  readonly code?: string
  constructor(message: string, status: number, code?: string) {
    super(message)
    this.status = status
    if (code) this.code = code
  }
}

interface Refusal {
  message?: unknown
  error?: unknown
  code?: unknown
  error_code?: unknown
}

const firstText = (...values: unknown[]) =>
  values.find((value): value is string => typeof value === 'string' && value !== '')

/** Calls a function such as "/record-consent" for whoever is signed in, and answers its JSON. */
export async function postToEdgeFunction<Answer = unknown>(
  path: string,
  { body = {}, signal }: { body?: unknown; signal?: AbortSignal } = {},
): Promise<Answer> {
  const headers = await getAuthHeaders()
  const backend = await loadBackendConfig()
  if (!headers || !backend) throw new Error('No authenticated session')
  const answer = await fetchAnswer(`${functionsAddress(backend)}/${path.replace(/^\/+/, '')}`, {
    method: 'POST',
    headers: { ...headers, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    ...(signal && { signal }),
  })
  const value: unknown = await answer.json().catch(() => null)
  if (answer.ok) return value as Answer
  const { message, error, code, error_code } = (value ?? {}) as Refusal
  throw new EdgeFunctionError(
    firstText(message, error) ?? `The server answered ${answer.status}`,
    answer.status,
    firstText(code, error_code, error),
  )
}
