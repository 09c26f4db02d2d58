import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'

/** The bell counts what is unread from the start, and nothing told meanwhile is lost. */
export default async function countNotifications(): Promise<void> {
  const load = () => import('@/data/notifications')
  registerNotificationAddHandler(async (notification) =>
    (await load()).notificationCenterService.addNotification(notification),
  )
  const { followNotifications } = await load()
  followNotifications()
}
