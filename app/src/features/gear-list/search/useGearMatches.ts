import { useMemo } from 'react'
import { findProject } from '@/core/projects'
import { detailsOf, searchGearList } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { whenIdle } from '@/shared/utils/whenIdle'
import { useGearListView } from '../gearListView'

/** For each row 2 when a search means it, 1 when it may, 0 when it does not. Rows that came later are missing. */
export type GearMatches = ReadonlyMap<string, number>

/** Of the best score. Finer steps would shuffle the list with every letter. */
const goodShare = 0.7

/**
 * What a search finds; null without one. It is looked up once: a row that is edited in the results neither leaves
 * them nor moves.
 */
export function useGearMatches(projectId: string, query: string): GearMatches | null {
  const viewMode = useGearListView((view) => view.viewMode)
  const { t } = useTranslation()
  return useMemo(() => {
    const categories =
      findProject(projectId)?.[viewMode === 'temporary' ? 'temporaryGear' : 'categories'] ?? []
    const matches = searchGearList(categories, query, (item) => detailsOf(t, item))
    if (!matches) return null
    let best = 0
    for (const { score } of matches.values()) best = Math.max(best, score)
    const ranks = new Map<string, number>()
    for (const { items } of categories)
      for (const { id } of items) {
        const score = matches.get(id)?.score ?? 0
        ranks.set(id, score && score >= best * goodShare ? 2 : Math.sign(score))
      }
    return ranks
  }, [projectId, viewMode, query, t])
}

/** The first search reads every text of the list. Done on the way to the first key, no letter waits for it. */
export function prepareGearSearch(projectId: string): void {
  whenIdle(() => searchGearList(findProject(projectId)?.categories ?? [], 'first'))
}
