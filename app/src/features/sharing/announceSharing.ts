import { askCollab } from '@/core/collab/askCollab'
import { getLoaded, getRecord } from '@/core/records'
import type { Change } from '@/data/changes'
import { fetchReceivedInvites } from '@/data/collab/collabProjectMembership'
import { notificationCenterService } from '@/data/notifications'
import { notifyInvite, notifyProjectSync } from '@/data/notifications/factories'
import { setAsideWords } from '@/data/notifications/words/project'
import { projects } from '@/data/records/projects'
import { type SharedProject, sharedProjects } from '@/data/records/sharedProjects'
import { type SyncQuestion, syncQuestions } from '@/data/records/syncMarks'
import { translate } from '@/i18n'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'

/** When each known invitation ends, by its id. Asked again it ends later, and is news once more. */
const settingKey = 'sharing.invites'

/** Tells of new invitations, and puts those away that were answered or withdrawn. */
export async function announceInvites(): Promise<void> {
  try {
    const invites = await askCollab(fetchReceivedInvites)
    const known = getSetting<Record<string, string>>(settingKey, {})
    setSetting(settingKey, Object.fromEntries(invites.map(({ id, expiresAt }) => [id, expiresAt])))
    for (const { id, projectId, projectName, invitedByName, role, expiresAt } of invites) {
      if (known[id] !== expiresAt) {
        await notifyInvite({
          inviteId: id,
          projectId,
          projectName,
          invitedBy: invitedByName ?? undefined,
          role,
        })
      }
    }
    for (const id of Object.keys(known)) {
      if (!invites.some((invite) => invite.id === id))
        await notificationCenterService.archiveNotification(`invite_${id}`)
    }
  } catch (error) {
    reportWarn({ message: 'Invitations could not be read', error, source: 'announceInvites' })
  }
}

/** Says which shared projects wait for an answer, until somebody has given it. */
export async function announceQuestions(changes: readonly Change[]): Promise<void> {
  const concerned = changes.flatMap(({ before, after }) => {
    const { type, entityId } = (after ?? before) as SyncQuestion
    return type === 'projects' && getRecord(sharedProjects, entityId) ? [entityId] : []
  })
  for (const projectId of new Set(concerned)) {
    const isOpen = getLoaded(syncQuestions).some(({ entityId }) => entityId === projectId)
    const projectName = getRecord(projects, projectId)?.name ?? ''
    if (isOpen) await notifyProjectSync({ projectId, projectName, changeType: 'conflict' })
    else await notificationCenterService.deleteNotification(`sync_${projectId}_conflict`)
  }
}

/** Says which shared projects end because their owner has deleted the account. */
export async function announceEnds(changes: readonly Change[]): Promise<void> {
  for (const { id, before, after } of changes) {
    const { endsAt } = (after ?? {}) as Partial<SharedProject>
    if (!endsAt || (before as SharedProject | undefined)?.endsAt === endsAt) continue
    await notifyProjectSync({
      projectId: id,
      projectName: getRecord(projects, id)?.name ?? '',
      changeType: 'ends',
      endsAt,
    })
  }
}

/** Says which shared projects wait for another invitation after the server was put back to an older copy, until it came. */
export async function announceLosses(changes: readonly Change[]): Promise<void> {
  const isLost = (shared: unknown) => !!(shared as SharedProject | undefined)?.isLost
  for (const { id, before, after } of changes) {
    if (isLost(after) === isLost(before)) continue
    const projectName = getRecord(projects, id)?.name ?? ''
    if (isLost(after)) await notifyProjectSync({ projectId: id, projectName, changeType: 'lost' })
    else await notificationCenterService.deleteNotification(`sync_${id}_lost`)
  }
}

/** Whoever is in a project again need not read that it was closed to them. */
export async function forgetRemovals(changes: readonly Change[]): Promise<void> {
  for (const { id, before, after } of changes) {
    if (!before && after) await notificationCenterService.deleteNotification(`sync_${id}_unshared`)
  }
}

const left = new Set<string>()

/** Whoever leaves by themselves need not be told, unless something of theirs had yet to leave. */
export const noteLeaving = (projectId: string): void => void left.add(projectId)

export function announceRemoval({
  projectId,
  projectName = '',
  copyId,
}: AppEvents['COLLAB.ACCESS_REVOKING']) {
  const isOwnWish = left.delete(projectId)
  if (!copyId) {
    if (isOwnWish) return
    void notifyProjectSync({ projectId, projectName, changeType: 'unshared' })
    return
  }
  void notifyProjectSync({ projectId: copyId, projectName, changeType: 'set-aside' })
  leadToCopy(copyId, 'set-aside', projectName)
}

export function announceLostRight({ projectName, copyId, loss }: AppEvents['COLLAB.EDITS_SET_ASIDE']) {
  void notifyProjectSync({ projectId: copyId, projectName, changeType: loss })
  leadToCopy(copyId, loss, projectName)
}

const leadToCopy = (copyId: string, loss: Parameters<typeof setAsideWords>[1], project: string) =>
  showToast({
    type: 'warning',
    persist: true,
    ...setAsideWords(translate, loss, project),
    action: {
      label: translate('sharing.openCopy', 'Open the copy'),
      onClick: () => eventBus.publish('page:open', { to: `/project/${copyId}` }),
    },
  })
