import { loadBackendClient } from '@/data/backendClient'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { endSigningLinks } from './signingLinks'

interface ChangedContract {
  contractId: string
  until: string
}

/** Nobody signs a text by a link that its sender has changed, also when that happened offline. */
const endLinks: EffectHandler = async (payload) => {
  const client = await loadBackendClient()
  if (!client) throw new Error('The backend client is unavailable')
  await endSigningLinks(client, payload as ChangedContract, 'changed')
}

export const sideEffects: Record<string, EffectHandler> = { 'contract-links-end': endLinks }
