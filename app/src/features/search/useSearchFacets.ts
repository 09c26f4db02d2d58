/*
 * Turns the counts of narrowHits into one flat list: all results, the kinds, then a heading as
 * plain text with the projects below it. Each entry narrows only its own part, so a kind and a
 * project can be combined.
 */
import { useTranslation } from '@/i18n'
import type { Facet } from '@/shared/components/ListPage'
import type { narrowHits, SearchView } from './searchView'

/** How many results each kind has, and below them each project. */
export function useSearchFacets(
  { kinds, places, count }: ReturnType<typeof narrowHits>,
  { kind, place }: Pick<SearchView, 'kind' | 'place'>,
  narrow: (view: Partial<SearchView>) => void,
): (Facet | string)[] {
  const { t } = useTranslation()
  // count spans all kinds even while one is chosen, because narrowHits also counts hits that miss
  // nothing but the kind.
  const ofKinds = [
    {
      id: 'all',
      label: t('search.all', 'All'),
      count,
      isCurrent: !kind,
      onSelect: () => narrow({ kind: '' }),
    },
    ...kinds.map(({ kind: { id, title }, hits }) => ({
      id,
      label: title(t),
      count: hits.length,
      isCurrent: id === kind,
      onSelect: () => narrow({ kind: id }),
    })),
  ]
  if (places.length < 2 && !place) return ofKinds
  // The "in " before a project's id keeps it apart from the ids of kinds in the same list.
  return [
    ...ofKinds,
    t('search.places', 'Project'),
    ...places.map(({ id, name, count: hits }) => ({
      id: `in ${id}`,
      label: name,
      count: hits,
      isCurrent: id === place,
      // A second press shows all projects again.
      onSelect: () => narrow({ place: id === place ? '' : id }),
    })),
  ]
}
