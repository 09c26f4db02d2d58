import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'

/** Sends sessions and copied cards, also those that were copied without a network. */
const send: EffectHandler = async (payload) => {
  const { key, ids } = payload as { key: string; ids: readonly string[] }
  const { sendTransfers } = await import('@/core/data-management/remoteTransfers')
  await sendTransfers(key, ids)
}

export const sideEffects: Record<string, EffectHandler> = { 'copied-cards': send }
