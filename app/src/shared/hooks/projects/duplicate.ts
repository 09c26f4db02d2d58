import { duplicateProject, findProject } from '@/core/projects'
import { getAppState } from '@/core/state'
import { buildDuplicateName } from '@/data/projects'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** Copies a project under a name of its own, and says so. The first page loads nothing of it. */
export function duplicate(id: string, copyAs = duplicateProject): Project | undefined {
  const copy = copyAs(id, buildDuplicateName(findProject(id)?.name, getAppState().projects, translate))
  if (copy) {
    showToast({
      type: 'success',
      message: translate('dashboard.done.duplicated', '{name} created', { name: copy.name }),
    })
  }
  return copy
}
