import { loadBackendClient } from '@/data/backendClient'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { deletionKind, documentBucket } from './cloudCopies'

const deleteCopy: EffectHandler = async (payload) => {
  const client = await loadBackendClient()
  if (!client) throw new Error('The backend client is unavailable')
  const { error } = await client.storage.from(documentBucket).remove([(payload as { path: string }).path])
  if (error) throw error
}

export const sideEffects: Record<string, EffectHandler> = { [deletionKind]: deleteCopy }
