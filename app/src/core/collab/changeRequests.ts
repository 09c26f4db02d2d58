import { useMemo } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { useRecords } from '@/core/records'
import { getCurrentUid, useCurrentUid } from '@/data/auth'
import { type ChangeRequest, fetchChangeRequests } from '@/data/collab/changeRequests'
import { mayEditShared, sharedProjects } from '@/data/records/sharedProjects'
import { askCollab } from './askCollab'
import { useProjectAccess } from './projectAccess'

const keyOf = (uid: string | null) => ['change-requests', uid]
const none: readonly ChangeRequest[] = []

/** One question for all projects: the dashboard shows which of them wait for an answer. */
function useAllRequests(isNeeded: boolean) {
  const uid = useCurrentUid()
  return useQuery({
    queryKey: keyOf(uid),
    queryFn: () => askCollab(fetchChangeRequests),
    enabled: isNeeded && !!uid,
    staleTime: 10_000,
  })
}

/** What people ask to be changed in a shared project: its editors see everything, viewers what they asked themselves. */
export function useChangeRequests(projectId: string) {
  const { isShared, canEdit } = useProjectAccess(projectId)
  const { data, isLoading, isError, refetch } = useAllRequests(isShared)
  const requests = useMemo(
    () => (isShared && data?.filter(({ project_id }) => project_id === projectId)) || none,
    [isShared, data, projectId],
  )
  return {
    requests,
    /** How many wait for this person. */
    waiting: canEdit ? requests.filter(({ status }) => status === 'pending').length : 0,
    isLoading,
    isError: isError && !data,
    refetch,
  }
}

/** How many requests wait for this person, in which of their shared projects. */
export function useWaitingRequests(): Readonly<Record<string, number>> {
  const shared = useRecords(sharedProjects)
  const { data } = useAllRequests(shared.length > 0)
  return useMemo(() => {
    const editable = new Set(shared.filter(mayEditShared).map(({ id }) => id))
    const counts: Record<string, number> = {}
    for (const { project_id, status } of data ?? none) {
      if (status === 'pending' && editable.has(project_id)) counts[project_id] = (counts[project_id] ?? 0) + 1
    }
    return counts
  }, [shared, data])
}

export const refreshChangeRequests = (): void => queryClient.invalidateQueries(keyOf(getCurrentUid()))
