import { dayMs } from '@common/wallTime'
import type { SearchHit, SearchKind } from '@/core/search'
import { toIsoDay } from '@/shared/utils/dates'

/** How the results are narrowed. Nothing is left out where a part is empty. */
export interface SearchView {
  /** The id of a kind; "" for all. */
  kind: string
  /** The id of a project; "" for all. */
  place: string
  /** The category of gear, as it is called on the screen. */
  category: string
  since: string
}

export const periods: Readonly<Record<string, number>> = { week: 7, month: 30, year: 365 }

/** Which choices of the view a result doesn't meet. */
function findMisfits({ kind, result, changedAt }: SearchHit, view: SearchView, earliest: string) {
  const isPlace = result.project?.id === view.place || (kind.id === 'project' && result.id === view.place)
  const misfits: (keyof SearchView)[] = []
  if (view.kind && kind.id !== view.kind) misfits.push('kind')
  if (view.place && !isPlace) misfits.push('place')
  if (view.category && result.category !== view.category) misfits.push('category')
  if (earliest && changedAt.slice(0, 10) < earliest) misfits.push('since')
  return misfits
}

const mostPlaces = 5

export interface KindOfHits {
  kind: SearchKind
  hits: readonly SearchHit[]
}

/** The results by their kinds, and what each further step of narrowing would leave. */
export function narrowHits(hits: readonly SearchHit[], view: SearchView, now = Date.now()) {
  const days = Object.hasOwn(periods, view.since) ? periods[view.since] : undefined
  const earliest = days ? toIsoDay(new Date(now - days * dayMs)) : ''
  const byKind = new Map<SearchKind, SearchHit[]>()
  const places = new Map<string, { id: string; name: string; count: number }>()
  const categories = new Map<string, number>()
  let count = 0
  // Once through thousands of results, while somebody types.
  for (const hit of hits) {
    const misfits = findMisfits(hit, view, earliest)
    const [only] = misfits
    if (misfits.length > 1) continue
    const { project, category } = hit.result
    if (!only || only === 'kind') {
      const group = byKind.get(hit.kind)
      if (group) group.push(hit)
      else byKind.set(hit.kind, [hit])
      count++
    }
    if (project && (!only || only === 'place')) {
      const place = places.get(project.id) ?? { ...project, count: 0 }
      place.count++
      places.set(project.id, place)
    }
    if (category && (!only || only === 'category'))
      categories.set(category, (categories.get(category) ?? 0) + 1)
  }
  const kinds = [...byKind]
    .map(([kind, found]): KindOfHits => ({ kind, hits: found }))
    .sort((a, b) => a.kind.order - b.kind.order)
  return {
    kinds,
    shown: view.kind ? kinds.filter(({ kind }) => kind.id === view.kind) : kinds,
    count,
    places: [...places.values()]
      .sort((a, b) => b.count - a.count)
      .filter(({ id }, place) => place < mostPlaces || id === view.place),
    categories: [...categories].sort((a, b) => b[1] - a[1]).map(([name]) => name),
  }
}
