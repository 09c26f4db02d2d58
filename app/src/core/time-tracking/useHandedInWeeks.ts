import { useCurrentUid } from '@/data/auth'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { useProjectAccess } from '../collab'
import { useQuery } from '../query'

const page = 200

/** Fetches all weeks, page by page: what is missing in a list would be missing in the budget. */
async function fetchHandedInWeeks(projectId: string): Promise<ProjectTimesheet[]> {
  const service = await loadTimeCosts()
  const weeks: ProjectTimesheet[] = []
  for (let more = true; more; ) {
    const next = await service.getTimesheetsForProject(projectId, { limit: page, offset: weeks.length })
    weeks.push(...next)
    more = next.length === page
  }
  return weeks
}

export const handedInKey = (projectId: string) => ['time-costs', 'project', projectId]

/**
 * The weeks that the crew of a project handed in to its owner; nobody else reviews them. They are owed and paid also once the
 * project is no longer shared.
 */
export function useHandedInWeeks(projectId: string) {
  const { isShared, isOwner } = useProjectAccess(projectId)
  const isSignedIn = useCurrentUid() !== null
  const { data, isError } = useQuery<ProjectTimesheet[]>({
    queryKey: handedInKey(projectId),
    queryFn: () => fetchHandedInWeeks(projectId),
    enabled: isOwner && isSignedIn && !!projectId,
  })
  return { isReviewer: isOwner && (isShared || !!data?.length), weeks: data, isError }
}
