import { fetchAnswer, functionsAddress, loadBackendConfig, ServiceError } from '@/data/backendClient'
import { getAuthHeaders } from './session'

interface FunctionRequest {
  /** The query of a function that is called with GET. */
  params?: Record<string, string>
  /** What a function gets that is called with POST. */
  body?: unknown
  timeout?: number
}

/** Calls a function of the server that answers everybody, as whoever is signed in, and without the large client. */
export async function fetchFunction(
  name: string,
  { params, body, timeout = 8000 }: FunctionRequest,
): Promise<Response> {
  const backend = await loadBackendConfig()
  if (!backend) throw new ServiceError('noServer', 'No bearer token for the backend is available')
  const { anonKey } = backend
  const headers = (await getAuthHeaders().catch(() => null)) ?? {
    Authorization: `Bearer ${anonKey}`,
    apikey: anonKey,
  }
  const address = new URL(`${functionsAddress(backend)}/${name}`)
  for (const [key, value] of Object.entries(params ?? {})) address.searchParams.set(key, value)
  return fetchAnswer(address, {
    headers: { ...headers, ...(body !== undefined && { 'Content-Type': 'application/json' }) },
    ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    signal: AbortSignal.timeout(timeout),
  })
}
