import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { isRecord } from '@/shared/utils/plain'

/** Shows a contract to those who sign it, also when it was finished offline. */
const share: EffectHandler = async (payload) => {
  const { shareContract } = await import('@/core/contracts')
  try {
    await shareContract((payload as { id: string }).id)
  } catch (error) {
    // Another device of this person has sent a newer text meanwhile.
    if (!isRecord(error) || error.code !== 'changed') throw error
  }
}

export const sideEffects: Record<string, EffectHandler> = { 'contract-share': share }
