import { loadWholeState } from '@/core/records'
import { takeOverLost } from '@/data/storage-service/takeOverProjects'
import { getAppState, installAppState } from '../state'
import { companionStore } from './companions'

/**
 * Projects of somebody else's backup that came in while nobody was signed in get ids of whoever signs in now. It has to
 * happen before anything of them is sent.
 */
export async function adoptProjects(uid: string): Promise<void> {
  if (!getAppState().projects.some(({ ownerUid = uid }) => ownerUid !== uid)) return
  const current = (await loadWholeState())()
  const { state, copies } = takeOverLost(current, uid, current)
  if (!copies.length) return // the projects of others are shared with this person
  await companionStore.copy(copies.map((copy) => ({ ...copy, isMoved: true })))
  installAppState(state)
}
