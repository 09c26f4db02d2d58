/*
 * Ties the queued take-down kind to removeReports, which deletes the stored files matching the
 * payload's path.
 */
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { takeDownKind } from './services/takeDownReport'
import { removeReports } from './services/uploadShootingReport'

export const sideEffects: Record<string, EffectHandler> = {
  [takeDownKind]: (payload) => removeReports((payload as { path: string }).path),
}
