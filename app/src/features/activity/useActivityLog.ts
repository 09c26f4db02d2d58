import { useEffect, useMemo } from 'react'
import { queryClient, useMutation, useQuery } from '@/core/query'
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
export function useActivityLog(projectId: string, filter: ActivityFilter) {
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

  const more = useMutation({
    mutationFn: async () => {
      const older = await getRecentActivity(projectId, { ...filter, before: feed.entries.at(-1) })
      // Others may have written meanwhile.
      const known = queryClient.getQueryData<Feed>(key) ?? feed
      const ids = new Set(known.entries.map(({ id }) => id))
      queryClient.setQueryData(key, {
        entries: [...known.entries, ...older.filter(({ id }) => !ids.has(id))],
        hasMore: older.length === activitiesPerPage,
      })
    },
  })

  return { ...feed, isLoading, isError: isError && !data, refetch, more }
}
