/*
 * Derives the groups of the gear list from the app state and the view's options. A selector made
 * for one project and one set of options remembers its last result, so that changes elsewhere in
 * the state give the same groups again.
 */
import { useMemo } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { useAppState } from '@/core/state'
import type { AppState, Category, Project } from '@/types'
import { buildGearGroups, type GearGroup, type GearGroupOptions, keepGroups } from './gearGroups'
import { useGearList, useGearListView } from './gearListView'
import { useGearMatches } from './useGearMatches'

export const findCategory = (
  { projects }: AppState,
  projectId: string,
  categoryId: string,
): Category | undefined => {
  const project = projects.find(({ id }) => id === projectId)
  // The permanent list is searched first, then the temporary gear.
  return (
    project?.categories.find(({ id }) => id === categoryId) ??
    project?.temporaryGear.find(({ id }) => id === categoryId)
  )
}

const nothing: readonly GearGroup[] = []

/** Answers the same groups as long as no row came, went or moved. */
function createSelector(projectId: string, options: GearGroupOptions) {
  let last: Project | undefined
  let groups = nothing
  return ({ projects }: AppState): readonly GearGroup[] => {
    const project = projects.find(({ id }) => id === projectId)
    // The same project object skips building altogether. A changed one is built anew and compared
    // with the former groups by keepGroups; a project that is gone gives the shared empty list.
    if (project !== last) groups = project ? keepGroups(groups, buildGearGroups(project, options)) : nothing
    last = project
    return groups
  }
}

export function useGearGroups(): readonly GearGroup[] {
  const { projectId } = useGearList()
  const matches = useGearMatches()
  // The selector makes a new object each time. Compared shallowly, it stays the same until one of
  // the four values changes, and so does the memoised selector below with its remembered groups.
  const options = useGearListView(
    useShallow(({ section, viewMode, folded, isReordering }) => ({
      section,
      viewMode,
      folded,
      isReordering,
    })),
  )
  const selector = useMemo(
    () => createSelector(projectId, { ...options, matches }),
    [projectId, options, matches],
  )
  return useAppState(selector)
}
