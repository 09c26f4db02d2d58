import { getProjectAccess } from '@/core/collab'
import { updateProject } from '@/core/projects'
import { subscribeToRecords } from '@/core/records'
import { getAppState, whenSaved } from '@/core/state'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { toIsoDay } from '@/shared/utils/dates'

/** Brings what earlier versions kept on this device into its projects, for colleagues and the person's other devices. */
async function takeOverReturnLists(): Promise<void> {
  const { readReturnLists, removeReturnLists, withStoredReturns } = await import('@/data/checklists')
  const waiting = getAppState().projects.filter(
    ({ id }) => readReturnLists(id) && getProjectAccess(id).canEdit,
  )
  if (!waiting.length) return
  for (const { id } of waiting)
    updateProject(id, withStoredReturns, { skipHistory: true, keepLastEdited: true })
  // Not before they are safe in their new place.
  await whenSaved()
  for (const { id } of waiting) removeReturnLists(id)
}

/** Reminds of things that never came back from a shoot, on the seventh day. */
export default async function watchOverdueReturns(): Promise<void> {
  const [
    { announceOverdue, createNoticeBoard, findMissingItems, subscribeToReturnLists },
    { notificationCenterService },
    { notifyMissingGear },
    { loadGearTitle },
  ] = await Promise.all([
    import('@/data/checklists'),
    import('@/data/notifications'),
    import('@/data/notifications/factories'),
    import('@/core/devices/gearTitle'),
  ])
  await takeOverReturnLists()
  const board = createNoticeBoard({
    show: notifyMissingGear,
    remove: (id) => void notificationCenterService.deleteNotification(id),
  })
  let lookedOn = ''
  const look = async () => {
    lookedOn = toIsoDay()
    const titleOf = await loadGearTitle()
    const { projects, ownedGear, userRentalHouses } = getAppState()
    announceOverdue(
      findMissingItems({
        projects: projects.filter(({ deletedAt }) => !deletedAt),
        ownedGear,
        titleOf,
        rentalHouses: userRentalHouses,
      }),
      board,
    )
  }
  const lookAgain = () => void look()
  await look()
  // All lists of all projects are read for it, and by the clock alone only a new day changes what they say.
  subscribeToClock(() => {
    if (lookedOn !== toIsoDay()) lookAgain()
  })
  subscribeToReturnLists(lookAgain)
  subscribeToRecords(['projects'], lookAgain)
}
