import { findProject, undo } from '@/core/projects'
import type { Translate } from '@/i18n'

/** For a toast: takes the project's last change back, unless there was another since. */
export function undoLast(t: Translate, projectId: string, onLater?: () => void) {
  const after = findProject(projectId)
  return {
    label: t('actions.undo', 'Undo'),
    onClick: () => {
      if (findProject(projectId) === after) undo()
      else onLater?.()
    },
  }
}
