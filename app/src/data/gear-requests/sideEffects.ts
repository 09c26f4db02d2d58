import { afterDeletion } from '@/data/sync/side-effects/afterDeletion'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { callOffGear, callOffKind, type GearCallOff } from './services/callOffGear'

export const sideEffects: Record<string, EffectHandler> = {
  [callOffKind]: afterDeletion((payload) => callOffGear(payload as GearCallOff)),
}
