import { useEffect, useState } from 'react'
import { type AppNotification, notificationCenterService } from '@/data/notifications'
import { reportError } from '@/shared/services/logger'

/** All notifications, the newest first; null until they are read, "failed" where they can't be. */
export function useNotifications(): readonly AppNotification[] | null | 'failed' {
  const [notifications, setNotifications] = useState<readonly AppNotification[] | null | 'failed'>(null)
  useEffect(() => {
    let isShown = true
    const load = () =>
      void notificationCenterService.getAllNotifications({ includeArchived: true }).then(
        (all) => isShown && setNotifications(all),
        (error: unknown) => {
          reportError({ message: 'The notifications could not be read', error, source: 'useNotifications' })
          if (isShown) setNotifications('failed')
        },
      )
    load()
    const stop = notificationCenterService.subscribe(load)
    return () => {
      isShown = false
      stop()
    }
  }, [])
  return notifications
}
