import { getRecords } from '@/core/records'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { isOverdue } from '@/data/rental'
import { getSetting, setSetting } from '@/shared/services/settings'

export { purgeSubrentals, settlePrices } from '@/core/rental'
export { sendScans } from '@/core/rental/scans'

const settingKey = 'subrentals_told_late'

/** Once for each day on which something was due: who agrees on a later one hears of that too. */
export async function tellOfLateRentals(now = new Date()): Promise<void> {
  const told = getSetting<Record<string, string>>(settingKey, {})
  const late = getRecords(rentalTransactions).filter((rental) => !rental.deleted && isOverdue(rental, now))
  const dueOf = new Map(late.map(({ id, return_at, end_date = '' }) => [id, return_at || end_date]))
  const fresh = late.filter(({ id }) => told[id] !== dueOf.get(id))
  if (!fresh.length && Object.keys(told).length === dueOf.size) return
  setSetting(settingKey, Object.fromEntries(dueOf))
  for (const { id, renter_name, name } of fresh) {
    await notifySubrentalStatus({
      transactionId: id,
      renterName: renter_name || name || '',
      status: 'overdue',
    })
  }
}
