import { groupBy } from '@common/groupBy'
import type { SearchHit, SearchKind } from '@/core/search'
import { toIsoDay } from '@/shared/utils/dates'

/** How the results are narrowed. Nothing is left out where a part is empty. */
export interface SearchView {
  /** Id of a kind. */
  kind: string
  /** Id of a project. */
  place: string
  /** Of gear, as it is called on the screen. */
  category: string
  since: string
}

export const periods: Readonly<Record<string, number>> = { week: 7, month: 30, year: 365 }

const dayLength = 86_400_000

function isShown({ kind, result, changedAt }: SearchHit, view: SearchView, earliest: string): boolean {
  return (
    (!view.kind || kind.id === view.kind) &&
    (!view.place ||
      result.project?.id === view.place ||
      (kind.id === 'project' && result.id === view.place)) &&
    (!view.category || result.category === view.category) &&
    (!earliest || changedAt.slice(0, 10) >= earliest)
  )
}

const counted = <Key>(groups: ReadonlyMap<Key, readonly unknown[]>) =>
  [...groups].map(([key, hits]) => [key, hits.length] as const).sort((a, b) => b[1] - a[1])

const mostPlaces = 5

export interface KindOfHits {
  kind: SearchKind
  hits: readonly SearchHit[]
}

/** The results by their kinds, and what each further step of narrowing would leave. */
export function narrowHits(hits: readonly SearchHit[], view: SearchView, now = Date.now()) {
  const days = Object.hasOwn(periods, view.since) ? periods[view.since] : undefined
  const earliest = days ? toIsoDay(new Date(now - days * dayLength)) : ''
  const without = (part: keyof SearchView) => {
    const rest = { ...view, [part]: '' }
    return hits.filter((hit) => isShown(hit, rest, earliest))
  }

  const byKind = groupBy(without('kind'), ({ kind }) => kind)
  const kinds = [...byKind]
    .map(([kind, found]): KindOfHits => ({ kind, hits: found }))
    .sort((a, b) => a.kind.order - b.kind.order)
  const names = new Map<string, string>()
  const ofPlaces = without('place').filter(({ result: { project } }) => {
    if (project) names.set(project.id, project.name)
    return project
  })
  const places = counted(groupBy(ofPlaces, ({ result }) => result.project?.id ?? ''))
    .filter(([id], place) => place < mostPlaces || id === view.place)
    .map(([id, count]) => ({ id, count, name: names.get(id) ?? '' }))
  const categories = counted(
    groupBy(
      without('category').filter(({ result }) => result.category),
      ({ result }) => result.category ?? '',
    ),
  ).map(([name]) => name)
  return {
    kinds,
    shown: view.kind ? kinds.filter(({ kind }) => kind.id === view.kind) : kinds,
    count: kinds.reduce((sum, group) => sum + group.hits.length, 0),
    places,
    categories,
  }
}
