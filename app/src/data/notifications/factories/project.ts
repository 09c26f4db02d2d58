/*
 * Turns approvals, chat messages, project changes, invites and conflicts into notifications
 * through `tell`. Ids come from the subject of the event, so a repeat falls on the same id, and
 * are undefined where no subject is known.
 */
import type { ApprovalResolved, ChatMessage, Conflict, Invite, ProjectSync } from '../words/project'
import { fixedId } from './fixedId'
import { tell } from './tell'

/**
 * Without a project the result is an empty string rather than a broken path.
 */
const changeRequestRoute = (projectId = '', requestId = '') =>
  projectId && `/project/${encodeURIComponent(projectId)}?request=${requestId}`

/**
 * The status is part of the id but not of the group id: a request resolved again with another
 * outcome is a new entry in the same group.
 */
export function notifyApprovalResolved(event: ApprovalResolved) {
  const { projectId, projectName, resolverName, title, status, requestId } = event
  return tell('approval_resolved', event, {
    id: fixedId('approval_resolved', requestId, status),
    projectId,
    projectName,
    metadata: {
      resolverName,
      title,
      status,
      requestId,
      route: changeRequestRoute(projectId, requestId),
      groupId: `approval:${projectId ?? ''}:${requestId ?? ''}`,
    },
  })
}

export function notifyChatMessage(event: ChatMessage) {
  const { projectId, projectName, senderUid, senderName, message, messageId, isMention } = event
  // Anything but a string counts as empty text. Of 101 characters the message shows 100 and three
  // dots, while `originalMessage` keeps them all.
  const text = typeof message === 'string' ? message : ''
  // What was written is no fact of the notification: those leave the device in the clear.
  return tell(
    isMention ? 'mention' : 'chat',
    { senderName, projectName },
    {
      id: fixedId('chat', messageId),
      message: text.length > 100 ? `${text.slice(0, 100)}...` : text,
      projectId,
      projectName,
      senderUid,
      senderName,
      metadata: { isMention: isMention === true, originalMessage: text },
    },
  )
}

/**
 * Who made the change is not in the id, so two updates of one project by different people share
 * it.
 */
export function notifyProjectSync(event: ProjectSync) {
  const { projectId, projectName, changeType = 'updated', changedBy } = event
  return tell('sync', event, {
    id: fixedId('sync', projectId, changeType),
    projectId,
    projectName,
    senderName: changedBy,
    metadata: { changeType },
  })
}

/**
 * An invite without its own id falls back to the project; the prefix `invite_project` keeps both
 * kinds of id apart.
 */
export function notifyInvite(event: Invite) {
  const { inviteId, projectId, projectName, invitedBy, role } = event
  return tell('invite', event, {
    id: fixedId('invite', inviteId) ?? fixedId('invite_project', projectId),
    projectId,
    projectName,
    senderName: invitedBy,
    metadata: { role, inviteId: inviteId ?? '' },
  })
}

/**
 * Conflicts without a field share the id ending in `general`, one for each project.
 */
export function notifyConflict(event: Conflict) {
  const { projectId, projectName, field, resolution = 'manual' } = event
  return tell('conflict', event, {
    id: fixedId('conflict', projectId, field || 'general'),
    projectId,
    projectName,
    metadata: { field, resolution },
  })
}
