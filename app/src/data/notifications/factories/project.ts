import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { fixedId } from './words'

interface ProjectEvent {
  projectId?: string
  projectName: string
}

interface ApprovalResolved extends ProjectEvent {
  resolverName: string
  title: string
  status: string
  requestId?: string
}

export const notifyApprovalResolved = ({
  projectId,
  projectName,
  resolverName,
  title,
  status,
  requestId,
}: ApprovalResolved) =>
  notificationAddHandler({
    id: fixedId('approval_resolved', requestId, status),
    type: 'approval_resolved',
    title: `Change request ${status}`,
    message: `"${title}" was ${status} by ${resolverName} in ${projectName}`,
    projectId,
    projectName,
    metadata: {
      resolverName,
      title,
      status,
      requestId,
      groupId: `approval:${projectId ?? ''}:${requestId ?? ''}`,
    },
  })

interface ChatMessage extends ProjectEvent {
  senderUid?: string
  senderName: string
  /** Outside input: it can be anything. */
  message: unknown
  messageId?: string
  isMention?: boolean
}

export function notifyChatMessage(event: ChatMessage) {
  const { projectId, projectName, senderUid, senderName, message, messageId, isMention = false } = event
  const text = typeof message === 'string' ? message : ''
  return notificationAddHandler({
    id: fixedId('chat', messageId),
    type: isMention ? 'mention' : 'chat',
    title: isMention ? `${senderName} mentioned you in ${projectName}` : `New message from ${senderName}`,
    message: text.length > 100 ? `${text.slice(0, 100)}...` : text,
    projectId,
    projectName,
    senderUid,
    senderName,
    metadata: { isMention, originalMessage: text },
  })
}

interface ProjectSync extends ProjectEvent {
  changeType?: string
  changedBy?: string
}

export function notifyProjectSync({
  projectId,
  projectName,
  changeType = 'updated',
  changedBy,
}: ProjectSync) {
  const [title, message] =
    changeType === 'deleted'
      ? [`Project "${projectName}" was deleted`, 'This project has been removed by another user.']
      : changeType === 'conflict'
        ? [
            `Conflict detected in "${projectName}"`,
            'Your changes conflict with another version. Please review.',
          ]
        : [
            changedBy ? `${changedBy} updated ${projectName}` : `Project "${projectName}" was updated`,
            'Changes from another device have been synced.',
          ]
  return notificationAddHandler({
    id: fixedId('sync', projectId, changeType),
    type: 'sync',
    title,
    message,
    projectId,
    projectName,
    senderName: changedBy,
    metadata: { changeType },
  })
}

interface Invite extends ProjectEvent {
  inviteId?: string
  invitedBy: string
  role: string
}

export const notifyInvite = ({ inviteId, projectId, projectName, invitedBy, role }: Invite) =>
  notificationAddHandler({
    id: fixedId('invite', inviteId) ?? fixedId('invite_project', projectId),
    type: 'invite',
    title: 'Invitation to collaborate',
    message: `${invitedBy} invited you to join "${projectName}" as ${role}`,
    projectId,
    projectName,
    senderName: invitedBy,
    metadata: { role, inviteId: inviteId ?? '' },
  })

const resolutions = new Map([
  ['mine', 'Your version was kept.'],
  ['theirs', 'The remote version was used.'],
  ['merge', 'Changes were merged together.'],
])

interface Conflict extends ProjectEvent {
  field?: string
  resolution?: string
}

export const notifyConflict = ({ projectId, projectName, field, resolution = 'manual' }: Conflict) =>
  notificationAddHandler({
    id: fixedId('conflict', projectId, field || 'general'),
    type: 'conflict',
    title: `Conflict in "${projectName}"`,
    message: `${field ? `Conflict in ${field}. ` : ''}${resolutions.get(resolution) ?? 'Please review and resolve manually.'}`,
    projectId,
    projectName,
    metadata: { field, resolution },
  })
