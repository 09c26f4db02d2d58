import { type BackendClient, loadBackendClient } from '@/data/backendClient'

/** Asks the server, for whoever is signed in. */
export async function askServer<T>(ask: (client: BackendClient) => Promise<T>): Promise<T> {
  const client = await loadBackendClient()
  if (!client) throw new TypeError('The server cannot be reached')
  return ask(client)
}
