import { useAppStateShallow } from '@/core/state'
import type { Project } from '@/types'

/** A project without the checklists that stand on the same tab: a tick there draws nothing here anew. */
export const useProjectBesidesTasks = (projectId: string): Project | undefined =>
  useAppStateShallow(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    if (!project) return undefined
    const { checklists: _, lastEdited: __, ...rest } = project
    return rest
  })
