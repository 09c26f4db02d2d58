import { getProjectAccess } from '@/core/collab'
import { updateProject } from '@/core/projects'
import { getAppState, whenSaved } from '@/core/state'
import { readReturnLists, removeReturnLists, withStoredReturns } from '@/data/checklists'

/** Brings what earlier versions kept on this device into its projects, for colleagues and the person's other devices. */
export async function takeOverReturnLists(): Promise<void> {
  const waiting = getAppState().projects.filter(
    ({ id }) => readReturnLists(id) && getProjectAccess(id).canEdit,
  )
  if (!waiting.length) return
  for (const { id } of waiting)
    updateProject(id, withStoredReturns, { skipHistory: true, keepLastEdited: true })
  // Not before they are safe in their new place.
  await whenSaved()
  for (const { id } of waiting) removeReturnLists(id)
}
