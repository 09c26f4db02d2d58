import { useMemo } from 'react'
import { findProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { Category } from '@/types'
import { searchGearList } from '../../utils'
import { useGearList, useGearListView } from './gearListView'

const nothing: readonly Category[] = []

/** The rows that the search finds; null without one. */
export function useGearMatches(query: string): ReadonlySet<string> | null {
  const { projectId } = useGearList()
  const viewMode = useGearListView((view) => view.viewMode)
  // Without a search an edit must not run through here.
  const categories = useAppState(({ projects }) => {
    const project = query ? projects.find(({ id }) => id === projectId) : undefined
    return project?.[viewMode === 'temporary' ? 'temporaryGear' : 'categories'] ?? nothing
  })
  return useMemo(() => {
    const matches = searchGearList(categories, query)
    return matches ? new Set(matches.keys()) : null
  }, [categories, query])
}

/** The first search reads every text of the list. Done on the way to the first key, no letter waits for it. */
export function prepareGearSearch(projectId: string): void {
  whenIdle(() => searchGearList(findProject(projectId)?.categories ?? [], 'first'))
}
