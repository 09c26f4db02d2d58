import { useMemo } from 'react'
import { updateProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { useUiContext } from '@/shared/contexts/appContexts'
import { useRowOwner } from '@/shared/hooks/projects/useNewRows'
import type { GearListStore } from '../gearListView'
import type { ActionContext } from './actionContext'
import { categoryActions } from './categoryActions'
import { gearSetActions } from './gearSetActions'
import { moveActions } from './moveActions'
import { rowActions } from './rowActions'

export type GearListActions = ReturnType<typeof useGearListActions>

/** Everything that the gear list's rows, menus and keys do to the project. All take ids and find the rows as they are by then. */
export function useGearListActions(projectId: string, view: GearListStore) {
  const { t, tPlural } = useTranslation()
  const { setStatus } = useUiContext()
  const owner = useRowOwner()
  return useMemo(() => {
    const change: ActionContext['change'] = (actionDescription, update) =>
      updateProject(projectId, update, { actionDescription })
    const context: ActionContext = { projectId, view, t, tPlural, setStatus, owner, change }
    return {
      ...rowActions(context),
      ...moveActions(context),
      ...categoryActions(context),
      ...gearSetActions(context),

      dismissWarning: (issueId: string) =>
        change(t('gearList.undo.dismissWarning', 'Hide warning'), (project) => ({
          ...project,
          compatibilityDismissedIds: [...(project.compatibilityDismissedIds ?? []), issueId],
        })),
    }
  }, [projectId, view, owner, t, tPlural, setStatus])
}
