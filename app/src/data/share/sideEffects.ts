/*
 * Ties the effect `share-inbox-delete` to removing files from the inbox bucket.
 */
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { inboxBucket } from './inbox'

export const sideEffects: Record<string, EffectHandler> = {
  'share-inbox-delete': removeFromBucket(inboxBucket),
}
