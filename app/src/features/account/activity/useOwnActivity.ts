/*
 * Keeps the pages loaded so far as one growing list in the query cache, under the person and the
 * filter. The query loads the first page, and `more` appends the next one to the same cache entry.
 */
import { queryClient, useMutation, useQuery } from '@/core/query'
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
export function useOwnActivity(uid: string, filter: OwnActivityFilter) {
  const key = ['own-activity', uid, filter]
  const load = async (known: readonly OwnActivityRow[]): Promise<Pages> => {
    // The last known entry is the cursor. With an empty list it is undefined, which asks for the
    // first page.
    const page = await getOwnActivity(uid, filter, { before: known.at(-1), limit: activitiesPerPage })
    // A full page counts as a sign of more. If the total is an exact multiple of the page size,
    // one more load returns nothing and turns this false.
    return { entries: [...known, ...page], hasMore: page.length === activitiesPerPage }
  }
  // A refetch starts from an empty list, so it puts the first page in place of all that `more` had
  // added.
  const { data, isError, refetch } = useQuery({ queryKey: key, queryFn: () => load([]), staleTime: 0 })
  const more = useMutation({
    mutationFn: async () => queryClient.setQueryData(key, await load(data?.entries ?? [])),
  })
  // Before the first answer `data` is undefined and spreads to nothing, which leaves `entries`
  // undefined for the caller.
  return { ...data, isError: isError && !data, refetch, more }
}
