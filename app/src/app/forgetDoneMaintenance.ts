import { getAppState } from '@/core/state'
import { toIsoDay } from '@/shared/utils/dates'

/**
 * Takes away what the bell says of maintenance that is done or has another day. Its next day is news again: under the
 * same name it would stay read.
 */
export async function forgetDoneMaintenance(): Promise<void> {
  const [{ listDueMaintenance }, { notificationCenterService }] = await Promise.all([
    import('@/data/owned-gear/dueDates'),
    import('@/data/notifications'),
  ])
  const { ownedGear } = getAppState()
  const due = listDueMaintenance(ownedGear, toIsoDay())
  for (const { id, type, metadata = {} } of await notificationCenterService.getAllNotifications({
    includeArchived: true,
  })) {
    const { gearId, maintenanceType, dueDate } = metadata
    // Gear that another device added may still be on its way.
    const isKnown = type === 'maintenance' && ownedGear.some((item) => item.id === gearId)
    const isDue = due.some(
      (entry) =>
        entry.gearId === gearId && entry.maintenanceType === maintenanceType && entry.dueDate === dueDate,
    )
    if (isKnown && !isDue) await notificationCenterService.deleteNotification(id)
  }
}
