import { useDeferredValue, useMemo } from 'react'
import { useAppState } from '@/core/state'
import type { Category } from '@/types'
import { searchGearList } from '../../utils'
import { useGearList, useGearListView } from './gearListView'

const nothing: readonly Category[] = []

/** The rows that the search finds; null without one. The field itself never waits for it. */
export function useGearMatches(): ReadonlySet<string> | null {
  const { projectId } = useGearList()
  const query = useDeferredValue(useGearListView((view) => view.query))
  const viewMode = useGearListView((view) => view.viewMode)
  // Without a search an edit must not run through here.
  const categories = useAppState(({ projects }) => {
    const project = query.trim() ? projects.find(({ id }) => id === projectId) : undefined
    return project?.[viewMode === 'temporary' ? 'temporaryGear' : 'categories'] ?? nothing
  })
  return useMemo(() => {
    const matches = searchGearList(categories, query)
    return matches ? new Set(matches.keys()) : null
  }, [categories, query])
}
