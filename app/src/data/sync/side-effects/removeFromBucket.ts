import { needBackendClient } from '@/data/backendClient'
import type { EffectHandler } from './drainSideEffects'

/** Deletes the file of the cloud that a queued deletion names. */
export const removeFromBucket =
  (bucket: string): EffectHandler =>
  async (payload) => {
    const client = await needBackendClient()
    const { error } = await client.storage.from(bucket).remove([(payload as { path: string }).path])
    if (error) throw error
  }
