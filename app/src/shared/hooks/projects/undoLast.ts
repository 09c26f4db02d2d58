import { findProject, undo } from '@/core/projects'
import type { Translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** The button of a toast that takes the last change of a record back, unless there was another since. */
export function undoLastOf(t: Translate, find: () => unknown) {
  const after = find()
  return {
    label: t('actions.undo', 'Undo'),
    onClick: () => {
      if (find() === after) undo()
      else showToast({ message: t('actions.undoLaterFirst', 'Undo your later changes first.') })
    },
  }
}

/** The same for a project. */
export const undoLast = (t: Translate, projectId: string) => undoLastOf(t, () => findProject(projectId))
