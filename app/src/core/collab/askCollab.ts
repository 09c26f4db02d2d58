import { type BackendClient, loadBackendClient } from '@/data/backendClient'

/** Asks the server something about people's work together, for whoever is signed in. */
export async function askCollab<T>(ask: (client: BackendClient) => Promise<T>): Promise<T> {
  const client = await loadBackendClient()
  if (!client) throw new TypeError('The server cannot be reached')
  return ask(client)
}
