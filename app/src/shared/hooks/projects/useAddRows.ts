import { useProjectsToChange } from '@/core/collab'
import { updateProject } from '@/core/projects'
import { inOneStep, offerUndo } from '@/core/records'
import { type PlacedRow, withRowsInPlace } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { useRecentProjects } from './useRecentProjects'

/** The projects that can take gear from another page, in the order in which they are most likely meant. */
export function useLikelyProjects(): readonly Project[] {
  const { user } = useAuthContext().auth
  const open = useProjectsToChange()
  const { recentProjects } = useRecentProjects(open, user && { id: user.uid, email: user.email })
  return [...new Set([...recentProjects, ...open])]
}

/** Puts rows onto the gear lists of several projects. One press takes them back from all. */
export function useAddRows() {
  const { t, tPlural } = useTranslation()
  /** `makeRows` is asked for each project: no two may share the ids of their rows. */
  return (projects: readonly Project[], makeRows: (project: Project) => readonly PlacedRow[]) => {
    const [first] = projects
    if (!first) return
    const actionDescription = t('library.addToProject', 'Add to project')
    const changes = inOneStep(
      () => {
        for (const { id } of projects) {
          const add = (current: Project) => {
            const rows = makeRows(current)
            return rows.length ? withRowsInPlace(current, rows) : current
          }
          updateProject(id, add, { actionDescription })
        }
      },
      { description: actionDescription },
    )
    if (!changes.length) return
    offerUndo(
      projects.length === 1
        ? t('library.project.added', 'Added to {project}', { project: first.name })
        : tPlural('library.project.addedToAll', projects.length, {
            one: 'Added to {count} project',
            other: 'Added to {count} projects',
          }),
      changes,
    )
  }
}
