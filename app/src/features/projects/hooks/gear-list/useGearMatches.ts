import { useMemo } from 'react'
import { findProject } from '@/core/projects'
import { whenIdle } from '@/shared/utils/whenIdle'
import { searchGearList } from '../../utils'
import { useGearListView } from './gearListView'

/** How well each row fits a search, 0 for not at all. Rows that came later are missing. */
export type GearMatches = ReadonlyMap<string, number>

/**
 * What a search finds; null without one. It is looked up once: a row that is edited in the results neither leaves
 * them nor moves.
 */
export function useGearMatches(projectId: string, query: string): GearMatches | null {
  const viewMode = useGearListView((view) => view.viewMode)
  return useMemo(() => {
    const categories =
      findProject(projectId)?.[viewMode === 'temporary' ? 'temporaryGear' : 'categories'] ?? []
    const matches = searchGearList(categories, query)
    if (!matches) return null
    const scores = new Map<string, number>()
    for (const { items } of categories)
      for (const { id } of items) scores.set(id, matches.get(id)?.score ?? 0)
    return scores
  }, [projectId, viewMode, query])
}

/** The first search reads every text of the list. Done on the way to the first key, no letter waits for it. */
export function prepareGearSearch(projectId: string): void {
  whenIdle(() => searchGearList(findProject(projectId)?.categories ?? [], 'first'))
}
