import { useEffect, useMemo, useState } from 'react'
import { queryClient, useQuery } from '@/core/query'
import {
  type ActivityFilter,
  type ActivityRow,
  activitiesPerPage,
  getRecentActivity,
} from '@/data/collab/activity/activityLogService'
import { followProjectRows } from '@/data/collab/followProjectRows'
import { isWanted } from './activityFilter'

interface Feed {
  entries: readonly ActivityRow[]
  hasMore: boolean
}

const noFeed: Feed = { entries: [], hasMore: false }

/** What was done in a project, the newest first. */
export function useActivityLog(projectId: string, wanted: ActivityFilter) {
  const wording = JSON.stringify(wanted)
  // Callers pass a new object each time, even for the same filter.
  const filter = useMemo<ActivityFilter>(() => JSON.parse(wording), [wording])
  const key = useMemo(() => ['project-activity', projectId, filter], [projectId, filter])
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: key,
    queryFn: async (): Promise<Feed> => {
      const entries = await getRecentActivity(projectId, filter)
      return { entries, hasMore: entries.length === activitiesPerPage }
    },
    staleTime: 0,
  })
  const feed = data ?? noFeed
  const [more, setMore] = useState<'idle' | 'loading' | 'failed'>('idle')

  useEffect(() => {
    const takeIn = (entry: ActivityRow) => {
      const known = queryClient.getQueryData<Feed>(key)
      if (!known || !isWanted(filter, entry)) return
      if (!known.entries.some(({ id }) => id === entry.id))
        queryClient.setQueryData(key, { ...known, entries: [entry, ...known.entries] })
    }
    const source = { event: 'INSERT', table: 'project_activity_log' } as const
    return followProjectRows(projectId, source, takeIn, () => void refetch())
  }, [projectId, filter, key, refetch])

  async function loadMore() {
    const before = feed.entries.at(-1)
    if (!before || more === 'loading') return
    setMore('loading')
    try {
      const older = await getRecentActivity(projectId, { ...filter, before })
      const known = queryClient.getQueryData<Feed>(key) ?? feed
      const ids = new Set(known.entries.map(({ id }) => id))
      queryClient.setQueryData(key, {
        entries: [...known.entries, ...older.filter(({ id }) => !ids.has(id))],
        hasMore: older.length === activitiesPerPage,
      })
      setMore('idle')
    } catch {
      setMore('failed') // The failure is said beside the button.
    }
  }

  return { ...feed, isLoading, isError: isError && !data, refetch, more, loadMore }
}
