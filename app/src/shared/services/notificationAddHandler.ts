import type { AppNotification, NewNotification } from '@/types'

type AddNotification = (notification: NewNotification) => Promise<AppNotification | null>

let add: AddNotification | null = null
let isReported = false

export const registerNotificationAddHandler = (handler: AddNotification): void => {
  add = handler
}

/** Tells the notification centre, which loads only when there is something to tell. */
export async function notificationAddHandler(notification: NewNotification): Promise<AppNotification | null> {
  if (add) return add(notification)
  if (!isReported) {
    isReported = true
    const { reportError } = await import('./logger')
    reportError({
      message: 'addNotification called before notificationCenterService was imported — notification dropped',
      source: 'notificationAddHandler',
    })
  }
  return null
}
