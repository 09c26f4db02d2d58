import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { useProjectAccess } from '../collab'
import { useQuery } from '../query'

export const handedInKey = (projectId: string) => ['time-costs', 'project', projectId]

/** The weeks that the crew of a shared project handed in to its owner; nobody else reviews them. */
export function useHandedInWeeks(projectId: string) {
  const { isShared, isOwner } = useProjectAccess(projectId)
  const isReviewer = isShared && isOwner
  const { data, isError } = useQuery<ProjectTimesheet[]>({
    queryKey: handedInKey(projectId),
    queryFn: async () => (await loadTimeCosts()).getTimesheetsForProject(projectId, { limit: 200 }),
    enabled: isReviewer,
  })
  return { isReviewer, weeks: data, isError }
}
