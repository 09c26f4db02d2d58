import { useEffect, useState } from 'react'
import { type AppNotification, notificationCenterService } from '@/data/notifications'
import { reportError } from '@/shared/services/logger'

interface Shown {
  notifications: readonly AppNotification[]
  /** How many notifications there are; the archive may hold more than it shows. */
  total: number
}

async function read(view: 'active' | 'archived', limit: number): Promise<Shown> {
  if (view === 'archived') return notificationCenterService.getArchivedNotifications({ limit })
  const notifications = await notificationCenterService.getAllNotifications()
  return { notifications, total: notifications.length }
}

/** What a view of the list shows, the newest first; null until it is read, "failed" where it can't be. */
export function useNotifications(view: 'active' | 'archived', limit: number): Shown | null | 'failed' {
  const [shown, setShown] = useState<Shown | null | 'failed'>(null)
  useEffect(() => {
    let isShown = true
    const load = () =>
      void read(view, limit).then(
        (next) => isShown && setShown(next),
        (error: unknown) => {
          reportError({ message: 'The notifications could not be read', error, source: 'useNotifications' })
          if (isShown) setShown('failed')
        },
      )
    load()
    const stop = notificationCenterService.subscribe(load)
    return () => {
      isShown = false
      stop()
    }
  }, [view, limit])
  return shown
}
