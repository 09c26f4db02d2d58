import { findProject, undo } from '@/core/projects'
import type { Translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** The button of a toast that takes the project's last change back, unless there was another since. */
export function undoLast(t: Translate, projectId: string) {
  const after = findProject(projectId)
  return {
    label: t('actions.undo', 'Undo'),
    onClick: () => {
      if (findProject(projectId) === after) undo()
      else showToast({ message: t('actions.undoLaterFirst', 'Undo your later changes first.') })
    },
  }
}
