import { subscribeToRecords } from '@/core/records'
import { getAppState } from '@/core/state'
import { subscribeToDays } from '@/shared/hooks/ui/subscribeToDays'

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
  if (getAppState().projects.length) {
    const { takeOverReturnLists } = await import('./takeOverReturnLists')
    await takeOverReturnLists()
  }
  const board = createNoticeBoard({
    show: notifyMissingGear,
    remove: (id) => void notificationCenterService.deleteNotification(id),
  })
  const look = async () => {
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
  subscribeToDays(lookAgain)
  subscribeToReturnLists(lookAgain)
  subscribeToRecords(['projects'], lookAgain)
}
