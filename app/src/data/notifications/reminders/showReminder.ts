import { reportWarn } from '@/shared/services/logger'
import { isMutedOnDevices, isSoundOn } from '../applyRemoteNotificationPrefs'
import type { StoredReminder } from './reminder'
import { reminderId } from './reminderList'
import { startReminderWorker } from './reminderWorker'

export interface ShowOptions {
  /** Opens a path of the application. */
  onNavigate?: (path: string) => void
}

export const mayNotify = (): boolean =>
  typeof Notification !== 'undefined' && Notification.permission === 'granted'

const look = { requireInteraction: true, icon: '/icons/icon-192x192.png', badge: '/icons/icon-72x72.png' }

/**
 * Shows what the system shows of a reminder, where the person allowed it. Phones take it only from the worker, which
 * answers clicks then. Answers false where the system refused it.
 */
export async function showReminder(
  reminder: StoredReminder,
  { onNavigate }: ShowOptions = {},
  onClick?: () => void,
): Promise<boolean> {
  if (!mayNotify() || isMutedOnDevices(reminder.type ?? 'system')) return true
  const { title, body, tag, projectId, type, route, isSilent } = reminder
  const options = { ...look, body, tag: tag ?? projectId ?? 'general', silent: isSilent || !isSoundOn() }
  const registration = await startReminderWorker()
  try {
    if (registration) {
      const data = { projectId, type, reminderId: reminderId(reminder) }
      await registration.showNotification(title, { ...options, data })
      return true
    }
    const notification = new Notification(title, options)
    notification.onclick = () => {
      window.focus()
      const path = route ?? (projectId && `/project/${encodeURIComponent(projectId)}`)
      if (path) onNavigate?.(path)
      notification.close()
      onClick?.()
    }
    return true
  } catch (error) {
    reportWarn({ message: 'The system did not show a reminder', error, source: 'showReminder' })
    return false
  }
}
