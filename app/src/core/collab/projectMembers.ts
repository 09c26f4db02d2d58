import { groupBy } from '@common/groupBy'
import { useMemo } from 'react'
import { queryClient, useQuery } from '@/core/query'
import type { ProjectMember } from '@/data/collab'
import {
  fetchFormerMembers,
  fetchProjectMembers,
  findMemberships,
  findProjectsWithOthers,
  formerMembersName,
  membersName,
} from '@/data/collab/collabProjectMembership'
import { askOrRecall } from '@/data/collab/lastAnswers'
import { askCollab } from './askCollab'

const projectMembersKey = (projectId: string) => ['project-members', projectId]
const formerMembersKey = (projectId: string) => ['former-members', projectId]

/** Also without a network people read who wrote, and call each other. */
const queryOf = (projectId: string) => ({
  queryKey: projectMembersKey(projectId),
  queryFn: () =>
    askOrRecall(membersName(projectId), () => askCollab((client) => fetchProjectMembers(client, projectId))),
  staleTime: 60_000,
})

export const nameOfMember = ({ displayName, email }: ProjectMember): string | null => displayName || email

/** The names of those who plan a shared project. */
export const findProjectMembers = (projectId: string): Promise<ProjectMember[]> =>
  queryClient.fetchQuery(queryOf(projectId))

/** Who plans a shared project, with their names. */
export const useProjectMembers = (projectId: string, enabled = true) =>
  useQuery({ ...queryOf(projectId), enabled })

/** The names of those who have written in a shared project and left it. */
export const useFormerMembers = (projectId: string) =>
  useQuery({
    queryKey: formerMembersKey(projectId),
    queryFn: () =>
      askOrRecall(formerMembersName(projectId), () =>
        askCollab((client) => fetchFormerMembers(client, projectId)),
      ),
    staleTime: 60_000,
  })

/** Somebody has joined or left. */
export function refreshProjectMembers(projectId: string): void {
  queryClient.invalidateQueries(projectMembersKey(projectId))
  queryClient.invalidateQueries(formerMembersKey(projectId))
}

/** Those of somebody's own shared projects that others plan, too; while the server can't be asked, it may be all. */
export function useProjectsWithOthers(projectIds: readonly string[]): readonly string[] {
  const { data, isLoading } = useQuery({
    queryKey: ['projects-with-others', ...projectIds],
    queryFn: () => askCollab((client) => findProjectsWithOthers(client, projectIds)),
    enabled: projectIds.length > 0,
    staleTime: 0,
  })
  return data ?? (isLoading ? [] : projectIds)
}

/** The ids of the projects that each person plans with the user; nobody's while the server can't be asked. */
export function useJointPlans(): ReadonlyMap<string, readonly string[]> {
  const { data } = useQuery({
    queryKey: ['joint-plans'],
    queryFn: () => askCollab(findMemberships),
    staleTime: 0,
  })
  return useMemo(() => {
    const byPerson = groupBy(data ?? [], ({ uid }) => uid)
    return new Map([...byPerson].map(([uid, plans]) => [uid, plans.map(({ projectId }) => projectId)]))
  }, [data])
}
