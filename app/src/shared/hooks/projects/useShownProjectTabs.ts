import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useAppState } from '@/core/state'
import { type ProjectTab, useProjectTabs } from '@/shared/contexts/registries'
import { useActiveProjectTab } from './useActiveProjectTab'

/** The tabs of a project without those that it hides. A link may still open one of them: then it is there. */
export function useShownProjectTabs(projectId: string | undefined): readonly ProjectTab[] {
  const tabs = useProjectTabs()
  const active = useActiveProjectTab()
  const hidden = useAppState(({ projects }) => projects.find(({ id }) => id === projectId)?.hiddenTabs)
  const { canViewBudget, isShared } = useProjectAccess(projectId)
  const allowed = useMemo(
    () =>
      tabs.filter(
        ({ showsMoney, needsSharing }) => (canViewBudget || !showsMoney) && (isShared || !needsSharing),
      ),
    [tabs, canViewBudget, isShared],
  )
  return hidden?.length ? allowed.filter((tab) => tab === active || !hidden.includes(tab.id)) : allowed
}
