/*
 * Maps the kind of a photo deletion to a handler made for the bucket of gear pictures.
 */
import { gearPictureBucket } from '@/data/cloud-storage/pictureNames'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { photoDeletionKind } from './photoDeletion'

export const sideEffects: Record<string, EffectHandler> = {
  [photoDeletionKind]: removeFromBucket(gearPictureBucket),
}
