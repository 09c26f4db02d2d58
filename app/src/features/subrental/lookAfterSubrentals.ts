import { getRecords } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { lateNewsOf, notifySubrentalStatus } from '@/data/notifications/factories'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { isOverdue } from '@/data/rental'
import { getSetting, setSetting } from '@/shared/services/settings'

export { purgeSubrentals, settlePrices } from '@/core/rental'
export { sendScans } from '@/core/rental/scans'

const settingKey = 'subrentals_told_late'

/** Once for each day on which something was due: who agrees on a later one hears of that too, and of none that is over. */
export async function tellOfLateRentals(now = new Date()): Promise<void> {
  const told = getSetting<Record<string, string>>(settingKey, {})
  const late = getRecords(rentalTransactions).filter((rental) => !rental.deleted && isOverdue(rental, now))
  const dueOf = new Map(late.map(({ id, return_at, end_date = '' }) => [id, return_at || end_date]))
  const fresh = late.filter(({ id }) => told[id] !== dueOf.get(id))
  const over = Object.keys(told).filter((id) => told[id] !== dueOf.get(id))
  if (!fresh.length && !over.length) return
  setSetting(settingKey, Object.fromEntries(dueOf))
  for (const id of over) await notificationCenterService.deleteNotification(lateNewsOf(id))
  for (const { id, renter_name, name } of fresh) {
    await notifySubrentalStatus({
      transactionId: id,
      renterName: renter_name || name || '',
      status: 'overdue',
    })
  }
}
