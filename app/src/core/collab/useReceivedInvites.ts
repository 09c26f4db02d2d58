/*
 * Keeps the signed-in person's received invitations as a query and offers two mutations that
 * answer them. Answers, and a return to the page while invitations are open, publish one event,
 * and that event makes each mounted hook fetch again. So several places that show invitations stay
 * in step without knowing of each other.
 */
import { useEffect } from 'react'
import { useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { acceptInvite, declineInvite, fetchReceivedInvites } from '@/data/collab/collabProjectMembership'
import { eventBus } from '@/shared/services/eventBus'
import { askCollab } from './askCollab'
import { refreshSharedProjects } from './sharedProjectsDriver'

/** The server tells only who invited that an invitation has gone: another device may have declined it. */
const lookAgain = () => eventBus.publish('collab:invites-changed')
const comeBack = () => !document.hidden && lookAgain()

/** What the person at this device was invited to. */
export function useReceivedInvites() {
  const uid = useCurrentUid()
  const queryKey = ['received-invites', uid]
  const {
    data: invites,
    isLoading,
    isError,
    refetch,
  } = useQuery({
    queryKey,
    queryFn: () => askCollab(fetchReceivedInvites),
    enabled: !!uid,
  })
  useEffect(() => eventBus.subscribe('collab:invites-changed', () => void refetch()), [refetch])
  const isAsked = !!invites?.length
  // Depends on the boolean, not on the list, so a refetch that brings other invitations leaves the
  // listener in place. With an empty list nothing is listened for.
  useEffect(() => {
    if (!isAsked) return
    document.addEventListener('visibilitychange', comeBack)
    return () => document.removeEventListener('visibilitychange', comeBack)
  }, [isAsked])
  const accept = useMutation({
    async mutationFn(id: string) {
      const projectId = await askCollab((client) => acceptInvite(client, id))
      // Awaited before the id is returned, so whoever opens the project on success finds the
      // shared projects refreshed.
      await refreshSharedProjects()
      return projectId
    },
    invalidateQueries: [queryKey],
    onSuccess: lookAgain,
    onError: lookAgain,
  })
  const decline = useMutation({
    mutationFn: (id: string) => askCollab((client) => declineInvite(client, id)),
    invalidateQueries: [queryKey],
    onSuccess: lookAgain,
  })
  return { invites: invites ?? [], isLoading, isError, refetch, accept, decline }
}
