import { sellsCrew } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { getProjectAccess } from '../collab'
import { findProject, updateProject } from '../projects'

/**
 * Notes at projects that their owner sells the work of others there, as those whom they share it with can't read its
 * quotes: they are paid by the owner, and not by the client. Own work alone says nothing of them.
 */
export function noteSoldProjects(quotes: readonly Quote[]): void {
  for (const quote of quotes) {
    const { projectId } = quote
    if (!projectId || !sellsCrew(quote)) continue
    const project = findProject(projectId)
    if (!project || project.isSoldByOwner || !getProjectAccess(projectId).isOwner) continue
    updateProject(projectId, (current) => ({ ...current, isSoldByOwner: true }), {
      skipHistory: true,
      keepLastEdited: true,
    })
  }
}
