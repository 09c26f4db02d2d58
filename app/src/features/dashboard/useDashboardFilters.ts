import { useEffect, useMemo, useState } from 'react'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { compareNames } from '@/shared/utils/compareNames'
import type { Project } from '@/types'

export type ProjectOrder = 'name' | 'lastEdited' | 'custom'
export type ArchiveFilter = 'active' | 'archived' | 'all'

const byName = (a: Project, b: Project) => compareNames(a.name ?? '', b.name ?? '')
const timeOf = ({ lastEdited }: Project) => Date.parse(lastEdited ?? '') || 0
export const placeOf = ({ sortOrder }: Project) => (typeof sortOrder === 'number' ? sortOrder : 0)

const orders: Record<ProjectOrder, (a: Project, b: Project) => number> = {
  name: byName,
  lastEdited: (a, b) => timeOf(b) - timeOf(a),
  custom: (a, b) => placeOf(a) - placeOf(b) || byName(a, b),
}

type MatcherFactory = typeof import('@/shared/utils/searchUtils')['createMultiTermMatcher']

/** What the name or client contains; only when nothing does, what the query may have meant. */
function search(
  projects: readonly Project[],
  query: string,
  createMatcher?: MatcherFactory,
): readonly Project[] {
  const text = query.trim().toLowerCase()
  if (!text) return projects
  const found = projects.filter(({ name, client }) =>
    [name, client].some((field) => field?.toLowerCase().includes(text)),
  )
  const matches = found.length ? null : createMatcher?.(query)
  return matches ? projects.filter(({ name, client }) => matches([name, client])) : found
}

/** Which projects the dashboard, the archive or the trash shows, and in which order. */
export function useDashboardFilters(
  projects: readonly Project[],
  startArchived = false,
  trashMode = false,
  startQuery = '',
) {
  const [searchQuery, setSearchQuery] = useState(startQuery)
  const [sortBy, setSortBy] = usePersistedState<ProjectOrder>('dashboard-sortBy', 'name')
  const [archiveFilter, setArchiveFilter] = useState<ArchiveFilter>(startArchived ? 'archived' : 'active')
  // Forgiving a typing error takes more code than the first look at the board should wait for.
  const [createMatcher, setCreateMatcher] = useState<MatcherFactory>()
  const isSearching = searchQuery.trim() !== ''
  useEffect(() => {
    if (!isSearching) return
    import('@/shared/utils/searchUtils').then(
      ({ createMultiTermMatcher }) => setCreateMatcher(() => createMultiTermMatcher),
      () => {}, // Exact words are found all the same.
    )
  }, [isSearching])

  const filteredProjects = useMemo(() => {
    const shown = projects.filter(({ deletedAt, archived }) => {
      if (trashMode || deletedAt) return trashMode && Boolean(deletedAt)
      return archiveFilter === 'all' || Boolean(archived) === (archiveFilter === 'archived')
    })
    return [...search(shown, searchQuery, createMatcher)].sort(orders[sortBy] ?? byName)
  }, [projects, trashMode, archiveFilter, searchQuery, createMatcher, sortBy])

  return {
    searchQuery,
    setSearchQuery,
    sortBy,
    setSortBy,
    archiveFilter,
    setArchiveFilter,
    filteredProjects,
  }
}
