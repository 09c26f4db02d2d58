import type { Companions } from '../companions'

export const companions: Companions = {
  /** Whoever was removed from a project has yet to read that. */
  async remove({ id }, { reason }) {
    if (reason === 'left') return
    const { notificationCenterService } = await import('.')
    for (const notification of await notificationCenterService.getAllNotifications({
      includeArchived: true,
    })) {
      if (notification.projectId === id) await notificationCenterService.deleteNotification(notification.id)
    }
  },
}
