import type { ProjectWriteOptions } from '@/core/projects'
import { translate } from '@/i18n'
import type { Project } from '@/types'
import { type ProjectOrder, placeOf } from './useDashboardFilters'

/** What was dragged, and what it was dropped on. */
export interface ProjectDrop {
  active: { id: string }
  over: { id: string; data: { current?: { type?: 'folder' | 'project' } } } | null
}

interface DropActions {
  projects: readonly Project[]
  sortBy: ProjectOrder
  setSortBy: (order: ProjectOrder) => void
  updateProject?: (id: string, update: (project: Project) => Project, options: ProjectWriteOptions) => unknown
  moveToFolder?: (id: string, folderId: string | null) => void
  clearActive?: () => void
}

/** The folder that stands for "in none". */
export const noFolder = ''
const step = 1000

/** Dropped on a folder a project moves there; dropped on a project of its own folder it takes that place. */
export function handleProjectDragEnd({ active, over }: ProjectDrop, actions: DropActions): void {
  const { projects, sortBy, setSortBy, updateProject, moveToFolder, clearActive } = actions
  clearActive?.()
  const target = over?.data.current?.type
  if (!over || over.id === active.id) return
  if (target === 'folder') {
    moveToFolder?.(active.id, over.id === noFolder ? null : over.id)
    return
  }
  if (target !== 'project' || !updateProject) return
  const dragged = projects.find(({ id }) => id === active.id)
  if (!dragged) return
  if (sortBy !== 'custom') setSortBy('custom')
  const siblings = projects
    .filter(({ folderId }) => (folderId || noFolder) === (dragged.folderId || noFolder))
    .sort((a, b) => placeOf(a) - placeOf(b))
  const to = siblings.findIndex(({ id }) => id === over.id)
  if (to < 0) return
  siblings.splice(siblings.indexOf(dragged), 1)
  siblings.splice(to, 0, dragged)
  for (const [index, { id, sortOrder }] of siblings.entries()) {
    const place = (index + 1) * step
    if (sortOrder === place) continue
    updateProject(id, (project) => ({ ...project, sortOrder: place }), {
      actionDescription: translate('dashboard.reorder', 'Reorder project'),
      skipHistory: true,
      keepLastEdited: true,
    })
  }
}
