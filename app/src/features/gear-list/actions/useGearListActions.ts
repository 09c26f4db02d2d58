/*
 * Gathers what can be done to the gear list into one object, by spreading four groups of functions
 * that are built over a shared context. The context carries the holder, the view store, the row
 * owner, the status setter and the change helper, so the groups need no hooks of their own. The
 * object keeps its identity until one of the hook's inputs changes.
 */
import { useMemo } from 'react'
import type { GearHolder } from '@/core/projects/gearHolders'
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

/** Everything that the gear list's rows, menus and keys do to the list. All take ids and find the rows as they are by then. */
export function useGearListActions(holder: GearHolder, view: GearListStore) {
  const { t, tPlural } = useTranslation()
  const { setStatus } = useUiContext()
  const owner = useRowOwner()
  return useMemo(() => {
    // Pairs an update with its description in a single call to the holder.
    const change: ActionContext['change'] = (actionDescription, update) =>
      holder.update(update, { actionDescription })
    const context: ActionContext = { holder, view, t, tPlural, setStatus, owner, change }
    // Where two groups share a name, the later spread wins.
    return {
      ...rowActions(context),
      ...moveActions(context),
      ...categoryActions(context),
      ...gearSetActions(context),

      // Builds a new array instead of pushing, so the project passed in stays untouched; a missing
      // list counts as empty.
      dismissWarning: (issueId: string) =>
        change(t('gearList.undo.dismissWarning', 'Hide warning'), (project) => ({
          ...project,
          compatibilityDismissedIds: [...(project.compatibilityDismissedIds ?? []), issueId],
        })),
    }
  }, [holder, view, owner, t, tPlural, setStatus])
}
