/*
 * Carries out queued deletions of papers in the cloud: first the person's own copy, where the
 * entry names one, then the copy shared with the project. If the first removal throws, the second
 * is not tried in that run.
 */
import { projectFileBucket } from '@/data/cloud-storage/projectFiles'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { deletionKind, documentBucket, type PaperDeletion } from './services/cloudCopies'

const removePaper: EffectHandler = async (payload, attempt) => {
  const { path, sharedPath } = payload as PaperDeletion
  if (path) await removeFromBucket(documentBucket)({ path }, attempt)
  if (sharedPath) await removeFromBucket(projectFileBucket)({ path: sharedPath }, attempt)
}

export const sideEffects: Record<string, EffectHandler> = { [deletionKind]: removePaper }
