import { refreshChangeRequests } from '@/core/collab/changeRequests'
import { receiveComment, refreshComments } from '@/core/collab/projectComments'
import { findProjectMembers, nameOfMember } from '@/core/collab/projectMembers'
import { getRecord } from '@/core/records'
import type { ChangeRequest } from '@/data/collab/changeRequests'
import type { CommentRow } from '@/data/collab/comments/comments'
import { followProjectRows } from '@/data/collab/followProjectRows'
import { notifyApprovalResolved } from '@/data/notifications/factories'
import { projects } from '@/data/records/projects'
import { syncEngineState } from '@/data/sync'

const joinedDelayMs = 300
let isRefreshPlanned = false

/** The channels of all projects open at once, and one question tells the requests of all. */
function refreshRequestsSoon(): void {
  if (isRefreshPlanned) return
  isRefreshPlanned = true
  setTimeout(() => {
    isRefreshPlanned = false
    refreshChangeRequests()
  }, joinedDelayMs)
}

/**
 * Keeps comments and change requests of a shared project up to date where they are shown. `attempt` runs what may fail.
 */
export function followCommentsAndRequests(
  projectId: string,
  attempt: (work: Promise<void>) => unknown,
): () => void {
  const stops = [
    followProjectRows<Partial<CommentRow>>(
      projectId,
      { event: '*', table: 'project_comments' },
      (row) => {
        // A comment that went with its author's account comes without an id.
        if (row.id) void attempt(receiveComment(row as CommentRow))
        else refreshComments(projectId)
      },
      () => refreshComments(projectId),
    ),
    followProjectRows<Partial<ChangeRequest>>(
      projectId,
      { event: '*', table: 'change_requests' },
      (row) => {
        refreshChangeRequests()
        if (row.id) void attempt(announceAnswer(row as ChangeRequest))
      },
      refreshRequestsSoon,
    ),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

/** Announces the answer to a request. The server tells it too, some moments later: it stands in the bell once. */
async function announceAnswer(request: ChangeRequest): Promise<void> {
  const { id, project_id: projectId, user_id, title, status, resolved_by } = request
  const { currentUserUid } = syncEngineState
  if (status === 'pending' || user_id !== currentUserUid || resolved_by === currentUserUid) return
  const resolver = (await findProjectMembers(projectId)).find(({ uid }) => uid === resolved_by)
  await notifyApprovalResolved({
    projectId,
    projectName: getRecord(projects, projectId)?.name ?? '',
    resolverName: (resolver && nameOfMember(resolver)) ?? '',
    title,
    status,
    requestId: id,
  })
}
