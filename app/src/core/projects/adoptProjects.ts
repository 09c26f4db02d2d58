import { loadWholeState } from '@/core/records'
import type { SharedProject } from '@/data/records/sharedProjects'
import { takeOverLost } from '@/data/storage-service/takeOverProjects'
import { getAppState, installAppState } from '../state'
import { companionStore } from './companions'

/**
 * Projects of somebody else's backup that came in while nobody was signed in get ids of whoever signs in now. It has to
 * happen before anything of them is sent. After a start from a backup only the server knows which ones are shared with
 * this person: without an answer all stay as they are until the next start.
 */
export async function adoptProjects(
  uid: string,
  listShared: () => Promise<readonly SharedProject[]>,
): Promise<void> {
  const { projects, sharedProjects = [] } = getAppState()
  const known = new Set(sharedProjects.map(({ id }) => id))
  if (!projects.some(({ id, ownerUid = uid }) => ownerUid !== uid && !known.has(id))) return
  const listed = await listShared().catch(() => null) // sync asks the same soon, and says what is wrong
  if (!listed) return
  const current = (await loadWholeState())()
  const all = [...(current.sharedProjects ?? []), ...listed]
  const { state, copies } = takeOverLost(current, uid, { ...current, sharedProjects: all })
  if (!copies.length) return // the projects of others are shared with this person
  await companionStore.copy(copies.map((copy) => ({ ...copy, isMoved: true })))
  installAppState({ ...state, sharedProjects: current.sharedProjects })
}
