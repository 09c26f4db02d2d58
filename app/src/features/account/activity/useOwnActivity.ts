import { useMemo, useState } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { activitiesPerPage } from '@/data/collab/activity/activityLogService'
import {
  getOwnActivity,
  type OwnActivityFilter,
  type OwnActivityRow,
} from '@/data/collab/activity/ownActivity'

interface Pages {
  entries: readonly OwnActivityRow[]
  hasMore: boolean
}

/** What the person did, page by page. */
export function useOwnActivity(uid: string, filter: OwnActivityFilter, isAsked: boolean) {
  const key = useMemo(() => ['own-activity', uid, filter], [uid, filter])
  const [more, setMore] = useState<'idle' | 'loading' | 'failed'>('idle')
  const load = async (known: readonly OwnActivityRow[]): Promise<Pages> => {
    const page = await getOwnActivity(uid, filter, { before: known.at(-1), limit: activitiesPerPage })
    return { entries: [...known, ...page], hasMore: page.length === activitiesPerPage }
  }
  const { data, isError, refetch } = useQuery<Pages>({
    queryKey: key,
    queryFn: () => load([]),
    staleTime: 0,
    enabled: isAsked,
  })
  async function loadMore() {
    if (!data || more === 'loading') return
    setMore('loading')
    try {
      queryClient.setQueryData(key, await load(data.entries))
      setMore('idle')
    } catch {
      setMore('failed') // The failure is said beside the button.
    }
  }
  return { ...data, isError: isError && !data, refetch, more, loadMore }
}
