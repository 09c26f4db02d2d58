import { askCollab } from '@/core/collab/askCollab'
import type { ProjectInvite } from '@/data/collab'
import { inviteToProject } from '@/data/collab/collabProjectMembership'

/** Asks somebody to join, or asks again; they also get a mail. Answers the id of the invitation. */
export async function sendInvite(
  projectId: string,
  invite: Pick<ProjectInvite, 'email' | 'role' | 'canViewBudget'>,
): Promise<string> {
  const inviteId = await askCollab((client) => inviteToProject(client, projectId, invite))
  const { enqueueEmailNotification } = await import('@/data/notifications')
  await enqueueEmailNotification('invite', null, { inviteId }, invite.email.trim())
  return inviteId
}
