import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { damagePhotoFiles, photoDeletionKind } from './services/damagePhotoFiles'

export const sideEffects: Record<string, EffectHandler> = {
  [photoDeletionKind]: removeFromBucket(damagePhotoFiles.bucket),
}
