import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { deletionKind, documentBucket } from './services/cloudCopies'

export const sideEffects: Record<string, EffectHandler> = { [deletionKind]: removeFromBucket(documentBucket) }
