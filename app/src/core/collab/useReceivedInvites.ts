import { useEffect } from 'react'
import { useMutation, useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { acceptInvite, declineInvite, fetchReceivedInvites } from '@/data/collab/collabProjectMembership'
import { eventBus } from '@/shared/services/eventBus'
import { askCollab } from './askCollab'
import { refreshSharedProjects } from './sharedProjectsDriver'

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
  // The server tells only who invited that an invitation has gone.
  const onSuccess = () => eventBus.publish('collab:invites-changed')
  const accept = useMutation({
    async mutationFn(id: string) {
      const projectId = await askCollab((client) => acceptInvite(client, id))
      await refreshSharedProjects()
      return projectId
    },
    invalidateQueries: [queryKey],
    onSuccess,
  })
  const decline = useMutation({
    mutationFn: (id: string) => askCollab((client) => declineInvite(client, id)),
    invalidateQueries: [queryKey],
    onSuccess,
  })
  return { invites: invites ?? [], isLoading, isError, refetch, accept, decline }
}
