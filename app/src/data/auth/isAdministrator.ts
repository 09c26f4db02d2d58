import { needBackendClient } from '@/data/backendClient'

/** Whether the server takes whoever is signed in for somebody who runs this installation. */
export async function isAdministrator(): Promise<boolean> {
  const { data } = await (await needBackendClient()).rpc('is_administrator').throwOnError()
  return data === true
}
