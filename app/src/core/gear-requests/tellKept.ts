import { findProject } from '@/core/projects'
import { subscribeToChanges, whenDownloaded } from '@/core/records'
import { type GearRequest, mayBeCalledOff, readClosed } from '@/data/gear-requests'
import { notificationCenterService } from '@/data/notifications'
import { keptNewsOf, notifyGearKept } from '@/data/notifications/factories'
import { projects } from '@/data/records/projects'
import { getSetting, setSetting } from '@/shared/services/settings'
import type { Project } from '@/types'

const settingKey = 'gear_requests_kept'

/** Whether its person has no project for which the gear could come. */
function isForNothing({ project_id }: GearRequest): boolean {
  const project = findProject(project_id ?? '')
  return project ? !!project.deletedAt : readClosed().includes(project_id ?? '')
}

/**
 * Tells once of each request whose project is in the trash, or closed to its person. It may come back, or others need the
 * gear, so the person decides: only what is deleted for good calls its gear off by itself.
 */
export async function tellKept(requests: readonly GearRequest[], uid: string): Promise<void> {
  await whenDownloaded()
  const kept = requests.filter(
    (request) =>
      request.requester_user_id === uid &&
      mayBeCalledOff(request) &&
      !request.cancellation_asked_by &&
      isForNothing(request),
  )
  const ids = kept.map(({ id }) => id)
  const told = getSetting<string[]>(settingKey, [])
  if (ids.join() === told.join()) return
  setSetting(settingKey, ids)
  for (const id of told)
    if (!ids.includes(id)) await notificationCenterService.deleteNotification(keptNewsOf(id))
  for (const { id, project_id, project_title, owner_name } of kept) {
    if (told.includes(id)) continue
    await notifyGearKept({
      requestId: id,
      projectName: project_title ?? '',
      ownerName: owner_name ?? '',
      isInTrash: !!findProject(project_id ?? ''),
    })
  }
}

/** Calls back when a project goes to the trash or comes back. Answers how to stop. */
export const followTrash = (onMoved: () => void): (() => void) =>
  subscribeToChanges((changes) => {
    const isMoved = changes.some(({ key, before, after }) => {
      if (key !== projects.key) return false
      const [was, is] = [before, after] as (Project | undefined)[]
      return !was?.deletedAt !== !is?.deletedAt
    })
    if (isMoved) onMoved()
  })
