import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { callSheetBucket } from './publishedFiles'
import { takeDownKind } from './services/takeDownCallSheets'

export const sideEffects: Record<string, EffectHandler> = {
  [takeDownKind]: removeFromBucket(callSheetBucket),
}
