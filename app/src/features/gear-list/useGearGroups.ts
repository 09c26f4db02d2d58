import { useMemo, useState } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { useDiffFilter, useDiffMarks } from '@/shared/hooks/projects/useDiffFilter'
import type { Project } from '@/types'
import { buildGearGroups, type GearGroup, type GearGroupOptions, keepGroups } from './gearGroups'
import { useGearList, useGearListView, useHolder } from './gearListView'
import type { GearMatches } from './search/useGearMatches'

const nothing: readonly GearGroup[] = []

/** Answers the same groups as long as no row came, went or moved; `kept` takes them over to the next search. */
function createSelector(options: GearGroupOptions, kept: { groups: readonly GearGroup[] }) {
  let last: Project | undefined
  let { groups } = kept
  return (project: Project | undefined): readonly GearGroup[] => {
    if (project === last) return groups
    last = project
    groups = project ? keepGroups(groups, buildGearGroups(project, options)) : nothing
    kept.groups = groups
    return groups
  }
}

/** The list in its groups; of a search only what it found. */
export function useGearGroups(matches: GearMatches | null): readonly GearGroup[] {
  const { holder } = useGearList()
  const filter = useDiffFilter(holder.id)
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
    () => createSelector({ ...options, matches, filter, hasMarks }, kept),
    [options, matches, filter, hasMarks, kept],
  )
  return useHolder(selector)
}
