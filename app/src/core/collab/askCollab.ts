import { type BackendClient, needBackendClient } from '@/data/backendClient'

/** Asks the server something about people's work together, for whoever is signed in. */
export async function askCollab<T>(ask: (client: BackendClient) => Promise<T>): Promise<T> {
  return ask(await needBackendClient())
}
