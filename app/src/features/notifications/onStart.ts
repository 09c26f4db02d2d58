import { getSingle, subscribeToRecords } from '@/core/records'
import { getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { preferences } from '@/data/records/preferences'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'

/** The bell counts what is unread from the start, and nothing told meanwhile is lost. */
export default async function countNotifications(): Promise<void> {
  const load = () => import('@/data/notifications')
  registerNotificationAddHandler(async (notification) =>
    (await load()).notificationCenterService.addNotification(notification),
  )
  const { applyRemoteNotificationPrefs, countUnread, followNotifications, setMirrorAccount } = await load()
  const applyPreferences = () => applyRemoteNotificationPrefs(getSingle(preferences).notifications)
  applyPreferences()
  followNotifications()
  subscribeToRecords([preferences.key], () => {
    applyPreferences()
    void countUnread()
  })

  await startAuth()
  if (!getCurrentUid()) setMirrorAccount(null)
  // Notifications leave the device only with an account: mirroring waits for a sign-in.
  const stop = subscribeToAuth(() => void begin())
  async function begin() {
    if (!getCurrentUid()) return
    stop()
    const { default: mirrorNotifications } = await import('./mirrorNotifications')
    mirrorNotifications()
  }
  await begin()
}
