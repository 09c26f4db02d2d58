/*
 * Removes a call sheet's published file from the backend when an effect of the take-down kind is
 * handled.
 */
import { needBackendClient } from '@/data/backendClient'
import { registerProject } from '@/data/collab/collabProjectMembership'
import { afterDeletion } from '@/data/sync/side-effects/afterDeletion'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type SheetRemoval, takeDownKind } from './services/takeDownCallSheets'
import { removePublishedFile } from './services/uploadCallSheet'

/**
 * The slash in the prefix keeps uid `ab` from matching `abc/file`. Registration is awaited before
 * the removal, which may depend on it.
 */
const takeDown: EffectHandler = async (payload) => {
  const { path, projectId, uid } = payload as SheetRemoval
  const client = await needBackendClient()
  // Sharing may have ended already, and with it the right to what members have published.
  if (projectId && uid && !path.startsWith(`${uid}/`)) await registerProject(client, projectId, uid)
  await removePublishedFile(client, path)
}

export const sideEffects: Record<string, EffectHandler> = { [takeDownKind]: afterDeletion(takeDown) }
