import { getRecord, getRecords } from '@/core/records'
import { readBookedTwice } from '@/core/rental'
import { notificationCenterService } from '@/data/notifications'
import { lateNewsOf, notifySubrentalStatus, twiceNewsOf } from '@/data/notifications/factories'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { isOverdue } from '@/data/rental'
import { getSetting, setSetting } from '@/shared/services/settings'

export { purgeSubrentals, settlePrices, settleSetPrices } from '@/core/rental'
export { noteRefusedScan, sendScans } from '@/core/rental/scans'

const settingKey = 'subrentals_told_late'

/** The day on which something was due of which this device has told, by the id of its rental. */
const readTold = () => getSetting<Record<string, string>>(settingKey, {})

const dueOf = ({ return_at, end_date = '' }: RentalTransaction) => return_at || end_date

const isLate = (rental: RentalTransaction, now: Date) => !rental.deleted && isOverdue(rental, now)

/** Takes the news of late gear out of the bell, once it is back or may stay for longer. */
export async function takeBackLateNews(now = new Date()): Promise<void> {
  const told = readTold()
  const over = Object.keys(told).filter((id) => {
    const rental = getRecord(rentalTransactions, id)
    return !rental || !isLate(rental, now) || told[id] !== dueOf(rental)
  })
  if (!over.length) return
  setSetting(settingKey, Object.fromEntries(Object.entries(told).filter(([id]) => !over.includes(id))))
  for (const id of over) {
    // Without its rental nobody knows: all data may just have left this device.
    if (getRecord(rentalTransactions, id)) await notificationCenterService.deleteNotification(lateNewsOf(id))
  }
}

/** Takes the news of gear that was promised twice out of the bell, once it no longer is. */
export async function takeBackTwiceNews(): Promise<void> {
  const news = (await notificationCenterService.getAllNotifications()).filter(
    ({ type }) => type === 'gear_twice',
  )
  if (!news.length) return
  const { isTwice } = readBookedTwice()
  for (const { id, metadata } of news) {
    const rentalId = String(metadata?.transactionId)
    const isKnown = getRecord(rentalTransactions, rentalId)
    if (isKnown && !isTwice(rentalId)) await notificationCenterService.deleteNotification(id)
  }
}

/** Takes the news of deleted rentals out of the bell; those that came back keep theirs. */
export async function forgetNews(rentals: readonly RentalTransaction[]): Promise<void> {
  for (const { id } of rentals) {
    if (getRecord(rentalTransactions, id)) continue
    await notificationCenterService.deleteNotification(lateNewsOf(id))
    await notificationCenterService.deleteNotification(twiceNewsOf(id))
  }
}

/** Once for each day on which something was due: who agrees on a later one hears of that too. */
export async function tellOfLateRentals(now = new Date()): Promise<void> {
  await takeBackLateNews(now)
  const told = readTold()
  const fresh = getRecords(rentalTransactions).filter((rental) => !told[rental.id] && isLate(rental, now))
  if (!fresh.length) return
  setSetting(settingKey, {
    ...told,
    ...Object.fromEntries(fresh.map((rental) => [rental.id, dueOf(rental)])),
  })
  for (const { id, renter_name, name } of fresh) {
    await notifySubrentalStatus({
      transactionId: id,
      renterName: renter_name || name || '',
      status: 'overdue',
    })
  }
}
