import { queryClient, useQuery } from '@/core/query'
import type { ProjectMember } from '@/data/collab'
import { fetchProjectMembers } from '@/data/collab/collabProjectMembership'
import { askCollab } from './askCollab'

export const projectMembersKey = (projectId: string) => ['project-members', projectId]

const queryOf = (projectId: string) => ({
  queryKey: projectMembersKey(projectId),
  queryFn: () => askCollab((client) => fetchProjectMembers(client, projectId)),
  staleTime: 60_000,
})

export const nameOfMember = ({ displayName, email }: ProjectMember): string | null => displayName || email

/** The names of those who plan a shared project. */
export const findProjectMembers = (projectId: string): Promise<ProjectMember[]> =>
  queryClient.fetchQuery(queryOf(projectId))

/** Who plans a shared project, with their names. */
export const useProjectMembers = (projectId: string, enabled = true) =>
  useQuery({ ...queryOf(projectId), enabled })
