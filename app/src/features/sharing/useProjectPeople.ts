/*
 * Reads the members and invitations of a shared project in one query, keyed by project, and reads
 * them again when invitations change.
 */
import { useEffect } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import { fetchProjectInvites, fetchProjectMembers } from '@/data/collab/collabProjectMembership'
import { eventBus } from '@/shared/services/eventBus'

/** Who plans a project, and who was asked to. */
export function useProjectPeople(projectId: string, isShared: boolean) {
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['project-people', projectId],
    queryFn: () =>
      askCollab(async (client) => ({
        members: await fetchProjectMembers(client, projectId),
        invites: await fetchProjectInvites(client, projectId),
      })),
    enabled: isShared,
    staleTime: 0,
  })
  // What `subscribe` returns serves as the cleanup of the effect.
  useEffect(() => eventBus.subscribe('collab:invites-changed', () => void refetch()), [refetch])
  // Both lists are empty while loading and after a failed first load too; `isLoading` and
  // `isError` tell that from a project without people.
  return { members: data?.members ?? [], invites: data?.invites ?? [], isLoading, isError, refetch }
}
