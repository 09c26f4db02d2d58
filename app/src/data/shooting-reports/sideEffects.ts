import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { takeDownKind } from './services/takeDownReport'
import { reportBucket } from './services/uploadShootingReport'

export const sideEffects: Record<string, EffectHandler> = { [takeDownKind]: removeFromBucket(reportBucket) }
