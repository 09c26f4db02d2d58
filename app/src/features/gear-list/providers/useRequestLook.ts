import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useRequestStates } from '@/core/gear-requests'
import { useAppState } from '@/core/state'
import { gearRequestStatusName, isEnded, requestStateOf } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import type { Category } from '@/types'
import type { ProviderLook } from './providerLook'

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

/** What has become of the gear that connections lend; undefined where a project needs none, or it isn't known. */
export function useRequestLook(projectId: string): ProviderLook['requestOf'] {
  const { t } = useTranslation()
  const isNeeded = useAppState(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    return !!project && (project.categories.some(isBorrowed) || project.temporaryGear.some(isBorrowed))
  })
  const states = useRequestStates(projectId, isNeeded)
  const { isShared } = useProjectAccess(projectId)
  return useMemo(() => {
    if (!isNeeded || !states) return undefined
    return (assignment) => {
      if (assignment.type !== 'shared_connected_crew' || !assignment._sharedFromUserId) return undefined
      const state = requestStateOf(assignment, states)
      // A colleague may have asked: only they and the owner know.
      if (!state && isShared) return undefined
      if (!state) return { level: 'ring', text: t('gearRequest.notAsked', 'Not requested yet') }
      const text = gearRequestStatusName(t, state.status)
      const isOff = isEnded(state) && state.status !== 'completed'
      const isOpen = ['requested', 'quoted', 'renegotiating'].includes(state.status)
      // They can be asked again.
      if (isOff) return { level: 'struck', text }
      return { level: isOpen ? 'half' : 'full', text, requestId: state.requestId }
    }
  }, [isNeeded, states, isShared, t])
}
