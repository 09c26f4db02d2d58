import { useMemo } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { getCurrentUid, useCurrentUid } from '@/data/auth'
import {
  buildGearRequestStatusMap,
  type GearRequest,
  neededDaysIn,
  type RequestStatusMap,
  shootOf,
} from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { listShootingDays } from '@/data/projects'
import { useProject } from '../projects'
import { requestsKey } from './requestsKey'
import { useBorrowedGear } from './useBorrowedGear'

const none: readonly GearRequest[] = []

/** What others ask of the signed-in person, and what this person has asked for; renewed as soon as the server tells. */
export function useGearRequests(isNeeded = true) {
  const uid = useCurrentUid()
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: requestsKey(uid),
    queryFn: () => gearRequestService.listGearRequests(),
    enabled: !!uid && isNeeded,
  })
  const requests = data ?? none
  const [incoming, own] = useMemo(
    () => [
      requests.filter(({ owner_user_id }) => owner_user_id === uid),
      requests.filter(({ requester_user_id }) => requester_user_id === uid),
    ],
    [requests, uid],
  )
  return { uid, requests, incoming, own, isKnown: !!data, isLoading, isError, refetch }
}

/** A request as the server had it last. */
export const readGearRequest = (id: string): GearRequest | undefined =>
  queryClient
    .getQueryData<readonly GearRequest[]>(requestsKey(getCurrentUid()))
    ?.find((request) => request.id === id)

/** What has become of the gear that a project asks of connections; undefined until that is known. */
export function useRequestStates(projectId: string, isNeeded = true): RequestStatusMap | undefined {
  const { own, isKnown } = useGearRequests(isNeeded)
  const project = useProject(projectId)
  // As a text it is the same after each edit of something else.
  const days = project && isKnown ? listShootingDays(project).join() : ''
  const borrowed = useBorrowedGear(projectId)
  return useMemo(
    () =>
      isKnown
        ? buildGearRequestStatusMap(
            own,
            projectId,
            neededDaysIn(borrowed, shootOf(days ? days.split(',') : [])),
          )
        : undefined,
    [own, isKnown, projectId, borrowed, days],
  )
}
