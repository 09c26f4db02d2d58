/*
 * Ties the queued upload of a first paper to the function that sends it.
 */
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { paperUploadKind, sendFirstPaper } from './services/firstPapers'

export const sideEffects: Record<string, EffectHandler> = {
  [paperUploadKind]: (payload) => sendFirstPaper(payload as { id: string }),
}
