import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useRequestStates } from '@/core/gear-requests'
import { useAppState } from '@/core/state'
import { gearRequestStatusName, isEnded, type RequestStatusMap, requestStateOf } from '@/data/gear-requests'
import { type Translate, useTranslation } from '@/i18n'
import type { Category, ProviderAssignment } from '@/types'
import type { ProviderLook, RequestLook } from './providerLook'

const known = new WeakMap<Category, boolean>()

/** Whether something in it belongs to a connection. Asked with each edit, of thousands of rows that stay as they are. */
export function isBorrowed(category: Category): boolean {
  const isFound =
    known.get(category) ??
    category.items.some(({ providerAssignments }) =>
      providerAssignments?.some(({ _sharedFromUserId }) => _sharedFromUserId),
    )
  known.set(category, isFound)
  return isFound
}

/** What is known of the request for one provider's share; undefined where nobody has to be asked. */
export function requestLookOf(
  assignment: ProviderAssignment,
  states: RequestStatusMap,
  isShared: boolean,
  t: Translate,
): RequestLook | undefined {
  if (assignment.type !== 'shared_connected_crew' || !assignment._sharedFromUserId) return undefined
  const state = requestStateOf(assignment, states)
  if (!state) {
    const text = t('gearRequest.notAsked', 'Not requested yet')
    return isShared ? { text } : { level: 'ring', text }
  }
  const text = gearRequestStatusName(t, state.status)
  const isOff = isEnded(state) && state.status !== 'completed'
  const isOpen = ['requested', 'quoted', 'renegotiating'].includes(state.status)
  // They can be asked again.
  if (isOff) return { level: 'struck', text }
  return { level: isOpen ? 'half' : 'full', text, requestId: state.requestId }
}

/** What has become of the gear that connections lend; undefined where a project needs none, or it isn't known. */
export function useRequestLook(projectId: string): ProviderLook['requestOf'] {
  const { t } = useTranslation()
  const isNeeded = useAppState(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    return !!project && (project.categories.some(isBorrowed) || project.temporaryGear.some(isBorrowed))
  })
  const states = useRequestStates(projectId, isNeeded)
  const { isShared } = useProjectAccess(projectId)
  return useMemo(
    () => (isNeeded && states ? (assignment) => requestLookOf(assignment, states, isShared, t) : undefined),
    [isNeeded, states, isShared, t],
  )
}
