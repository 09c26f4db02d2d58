import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useAppState } from '@/core/state'
import { isTabChosen, lastingTabs } from '@/data/projects'
import { type ProjectTab, useProjectTabs } from '@/shared/contexts/registries'
import type { KnownState, Project } from '@/types'
import { useActiveProjectTab } from './useActiveProjectTab'

interface TabOfProject extends ProjectTab {
  isShown: boolean
  /** Nobody can take the tab away: every project has it, or something stands in it. */
  isFixed: boolean
}

/** All tabs that somebody may see in a project, and which of them it has. Works outside pages too. */
export function useTabChoice(projectId: string | undefined): readonly TabOfProject[] {
  const tabs = useProjectTabs()
  const { canViewBudget, isShared } = useProjectAccess(projectId)
  // Texts, so that other edits of the project render nothing.
  const idsWhere = (isIt: (tab: ProjectTab, project: Project, state: KnownState) => unknown) => {
    return (state: KnownState) => {
      const project = state.projects.find(({ id }) => id === projectId)
      return project ? tabs.flatMap((tab) => (isIt(tab, project, state) ? tab.id : [])).join(' ') : ''
    }
  }
  const fixed = useAppState(
    idsWhere(({ id, holds }, project, state) => lastingTabs.includes(id) || holds?.(project, state)),
  )
  const chosen = useAppState(idsWhere(({ id }, project) => isTabChosen(project, id)))
  return useMemo(() => {
    const fixedIds = fixed.split(' ')
    const chosenIds = chosen.split(' ')
    return tabs
      .filter(({ showsMoney, needsSharing }) => (canViewBudget || !showsMoney) && (isShared || !needsSharing))
      .map((tab) => {
        const isFixed = fixedIds.includes(tab.id)
        return { ...tab, isFixed, isShown: isFixed || chosenIds.includes(tab.id) }
      })
  }, [tabs, fixed, chosen, canViewBudget, isShared])
}

/** All tabs on the project's page. A link may open one that was never added, and then it is there. */
export function useTabsOfProject(projectId: string | undefined): readonly TabOfProject[] {
  const tabs = useTabChoice(projectId)
  const activeId = useActiveProjectTab()?.id
  return tabs.map((tab) => (tab.id === activeId ? { ...tab, isShown: true } : tab))
}

/** The tabs that people see, the open one included. */
export const useShownProjectTabs = (projectId: string | undefined): readonly ProjectTab[] =>
  useTabsOfProject(projectId).filter(({ isShown }) => isShown)
