import { queryClient, useQuery } from '@/core/query'
import {
  type CommentRow,
  commentsName,
  fetchComments,
  openComment,
  type ProjectComment,
} from '@/data/collab/comments/comments'
import { askOrRecall, keepAnswer } from '@/data/collab/lastAnswers'
import { askCollab } from './askCollab'
import { useProjectAccess } from './projectAccess'

const keyOf = (projectId: string) => ['project-comments', projectId]
const none: readonly ProjectComment[] = []

/** What members of a shared project have written about its gear, also without a network. */
export function useProjectComments(projectId: string) {
  const { isShared } = useProjectAccess(projectId)
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: keyOf(projectId),
    queryFn: () =>
      askOrRecall(commentsName(projectId), () => askCollab((client) => fetchComments(client, projectId))),
    enabled: isShared,
  })
  return { comments: (isShared && data) || none, isLoading, isError: isError && !data, refetch }
}

/** Fetches the comments anew, as some may have been missed or have changed. */
export const refreshComments = (projectId: string): void => queryClient.invalidateQueries(keyOf(projectId))

/** Takes in a comment that somebody has just written or settled. */
export async function receiveComment(row: CommentRow): Promise<void> {
  const { project_id: projectId } = row
  const comment = await openComment(row)
  const known = queryClient.getQueryData<ProjectComment[]>(keyOf(projectId))
  if (!known) return refreshComments(projectId)
  const comments = [comment, ...known.filter(({ id }) => id !== comment.id)]
  queryClient.setQueryData(keyOf(projectId), comments)
  keepAnswer(commentsName(projectId), comments)
}
