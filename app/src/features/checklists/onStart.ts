import { subscribeToRecords } from '@/core/records'
import { getAppState } from '@/core/state'
import { translate } from '@/i18n'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'

/** Reminds of things that never came back from a shoot, on the seventh day. */
export default async function watchOverdueReturns(): Promise<void> {
  const [
    { announceOverdue, createNoticeBoard, findMissingItems, subscribeToReturnLists },
    { notificationCenterService },
  ] = await Promise.all([import('@/data/checklists'), import('@/data/notifications')])
  const board = createNoticeBoard({
    show: (id, { projectId, projectName, rowId, name, dayCount }) =>
      void notificationCenterService.addNotification({
        id,
        type: 'missing_item_overdue',
        title: translate('checklists.missing.title', 'Gear not returned'),
        message: translate(
          'checklists.missing.overdue',
          '{item} has been missing for {n} days — invoice it now',
          { item: name, n: dayCount },
        ),
        projectId,
        projectName,
        metadata: {
          itemId: rowId,
          daysOverdue: dayCount,
          urgency: 'high',
          route: `/project/${encodeURIComponent(projectId)}?tab=budget`,
        },
      }),
    remove: (id) => void notificationCenterService.deleteNotification(id),
  })
  const look = () => {
    const { projects, ownedGear, userRentalHouses } = getAppState()
    announceOverdue(
      findMissingItems({
        projects: projects.filter(({ deletedAt }) => !deletedAt),
        ownedGear,
        rentalHouses: userRentalHouses,
      }),
      board,
    )
  }
  look()
  subscribeToClock(look)
  subscribeToReturnLists(look)
  subscribeToRecords(['projects'], look)
}
