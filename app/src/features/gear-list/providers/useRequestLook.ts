import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { type Colleague, useColleagues } from '@/core/collab/useColleagues'
import { useBorrowedGear, useRequestStates } from '@/core/gear-requests'
import {
  type GearRequestStatus,
  gearRequestStatusName,
  isRefused,
  type LentShare,
  listLentGear,
  neededUnits,
  type RequestStatusMap,
  requestStateOf,
} from '@/data/gear-requests'
import { isRefusedShare } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { formatDateSpan } from '@/shared/utils/dates'
import type { ProviderAssignment } from '@/types'
import type { ProviderLook, RequestLook } from './providerLook'

interface RequestFacts {
  /** Missing until the server has answered. */
  states: RequestStatusMap | undefined
  /** Everything that the project wants of its connections. */
  shares?: readonly LentShare[]
  isShared: boolean
  /** Missing until it is known who they are. */
  colleagues?: readonly Colleague[] | undefined
  t: Translate
}

/** Whether somebody can be asked for gear. A template or a copy of a colleague's project may name others too. */
export const isWithinReach = (ownerId: string, colleagues: readonly Colleague[] | undefined): boolean =>
  !colleagues || colleagues.some(({ uid }) => uid === ownerId)

/** A provider who refused can be asked again. */
const refusedLook = (t: Translate, status: GearRequestStatus): RequestLook => ({
  level: 'struck',
  text: t('gearRequest.refused', '{status}: choose another provider', {
    status: gearRequestStatusName(t, status),
  }),
})

/** What is known of the request for one provider's share; undefined where nobody has to be asked. */
export function requestLookOf(
  assignment: ProviderAssignment,
  { states, shares = [], isShared, colleagues, t }: RequestFacts,
): RequestLook | undefined {
  if (assignment.type !== 'shared_connected_crew' || !assignment._sharedFromUserId) return undefined
  const state = requestStateOf(assignment, states)
  const isReachable = isWithinReach(assignment._sharedFromUserId, colleagues)
  // Whoever has asked has noted it for their colleagues, and for hours without a network.
  if (!state && isRefusedShare(assignment)) {
    const look = refusedLook(t, assignment._requestStatus as GearRequestStatus)
    return { ...look, isOutOfReach: !isReachable }
  }
  if (!states) return undefined
  if (!state && !isReachable) {
    if (isShared) return undefined
    return { level: 'triangle', text: t('gearRequest.isOutOfReach', 'Not connected'), isOutOfReach: true }
  }
  if (!state) {
    const text = t('gearRequest.notAsked', 'Not requested yet')
    return isShared ? { text } : { level: 'ring', text }
  }
  if (isRefused(state)) return refusedLook(t, state.status)
  const { agreed, open, elsewhen } = state
  const total = neededUnits(shares, assignment)
  const left = Math.max(0, total - agreed - open)
  const isWhole = agreed >= total
  const { status, requestId } = (!isWhole && state.waiting) || state
  const name = gearRequestStatusName(t, status)
  if (isWhole) return { level: 'full', text: name, requestId }
  const partly = { level: 'half', requestId, ...(left > 0 && { left }) } as const
  if (elsewhen && left > 0) {
    const days = formatDateSpan(elsewhen.start, elsewhen.end)
    return {
      ...partly,
      text: elsewhen.isAgreed
        ? t('gearRequest.otherDays', 'Agreed for {days} alone', { days })
        : t('gearRequest.askedOtherDays', 'Requested for {days} alone', { days }),
      isForSomeDays: true,
    }
  }
  if (agreed) {
    return {
      ...partly,
      text: t('gearRequest.partAgreed', '{count} of {total} agreed', { count: agreed, total }),
    }
  }
  return left > 0
    ? { ...partly, text: t('gearRequest.partAsked', '{count} of {total} requested', { count: open, total }) }
    : { ...partly, text: name }
}

/** What has become of the gear that connections lend; undefined where a project needs none, or it isn't known. */
export function useRequestLook(projectId: string): ProviderLook['requestOf'] {
  const { t } = useTranslation()
  const borrowed = useBorrowedGear(projectId)
  const isNeeded = borrowed.length > 0
  const states = useRequestStates(projectId, isNeeded)
  const { isShared } = useProjectAccess(projectId)
  const colleagues = useColleagues(isNeeded)
  return useMemo(() => {
    if (!isNeeded) return undefined
    const shares = listLentGear(borrowed, states)
    return (assignment) => requestLookOf(assignment, { states, shares, isShared, colleagues, t })
  }, [isNeeded, borrowed, states, isShared, colleagues, t])
}
