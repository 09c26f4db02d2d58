import { useMemo, useState } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { useAppState } from '@/core/state'
import { useDiffFilter, useDiffMarks } from '@/shared/hooks/projects/useDiffFilter'
import type { AppState, Category, Project } from '@/types'
import { buildGearGroups, type GearGroup, type GearGroupOptions, keepGroups } from './gearGroups'
import { useGearList, useGearListView } from './gearListView'
import type { GearMatches } from './search/useGearMatches'

export const findCategory = (
  { projects }: AppState,
  projectId: string,
  categoryId: string,
): Category | undefined => {
  const project = projects.find(({ id }) => id === projectId)
  return (
    project?.categories.find(({ id }) => id === categoryId) ??
    project?.temporaryGear.find(({ id }) => id === categoryId)
  )
}

const nothing: readonly GearGroup[] = []

/** Answers the same groups as long as no row came, went or moved; `kept` takes them over to the next search. */
function createSelector(
  projectId: string,
  options: GearGroupOptions,
  kept: { groups: readonly GearGroup[] },
) {
  let last: Project | undefined
  let { groups } = kept
  return ({ projects }: AppState): readonly GearGroup[] => {
    const project = projects.find(({ id }) => id === projectId)
    if (project === last) return groups
    last = project
    groups = project ? keepGroups(groups, buildGearGroups(project, options)) : nothing
    kept.groups = groups
    return groups
  }
}

/** The list in its groups; of a search only what it found. */
export function useGearGroups(matches: GearMatches | null): readonly GearGroup[] {
  const { projectId } = useGearList()
  const filter = useDiffFilter(projectId)
  const hasMarks = useDiffMarks()
  const options = useGearListView(
    useShallow(({ section, viewMode, folded, isReordering, editing }) => ({
      section,
      viewMode,
      folded,
      isReordering,
      editedId: filter === 'all' ? null : (editing?.itemId ?? null),
    })),
  )
  const [kept] = useState({ groups: nothing })
  const selector = useMemo(
    () => createSelector(projectId, { ...options, matches, filter, hasMarks }, kept),
    [projectId, options, matches, filter, hasMarks, kept],
  )
  return useAppState(selector)
}
