import { expect, it } from 'vitest'
import { addRecord, takeBack } from '@/core/records'
import { createSubrental, deleteSubrentals, updateSubrental } from '@/core/rental'
import { notificationCenterService as center } from '@/data/notifications'
import { notifyGearTwice } from '@/data/notifications/factories'
import { ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { forgetNews, takeBackLateNews, takeBackTwiceNews, tellOfLateRentals } from './lookAfterSubrentals'

const told = async (wanted = 'subrental_status') =>
  (await center.getAllNotifications()).flatMap(({ type, read }) => (type === wanted ? [read] : []))

it('tells of late gear until it is back or may stay, and anew when it is late once more', async () => {
  const { id } = createSubrental({ status: 'active', renter_name: 'Fjordlys', end_date: '2026-03-01' })
  const now = new Date('2026-03-04T12:00')
  await tellOfLateRentals(now)
  await center.markAllAsRead()
  await tellOfLateRentals(now)
  expect(await told()).toEqual([true])

  updateSubrental(id, { end_date: '2026-03-10' })
  await tellOfLateRentals(now)
  expect(await told()).toEqual([])

  await tellOfLateRentals(new Date('2026-03-12T12:00'))
  expect(await told()).toEqual([false])
  updateSubrental(id, { status: 'returned' })
  await takeBackLateNews(new Date('2026-03-12T12:00'))
  expect(await told()).toEqual([])

  const rental = updateSubrental(id, { status: 'active' }) as RentalTransaction
  await tellOfLateRentals(new Date('2026-03-12T12:00'))
  const changes = deleteSubrentals([rental])
  await takeBackLateNews()
  expect(await told(), 'all data may have left the device').toEqual([false])
  await forgetNews([rental])
  expect(await told()).toEqual([])
  takeBack(changes)
  await tellOfLateRentals(new Date('2026-03-12T12:00'))
  expect(await told()).toEqual([false])
})

it('tells of gear that is booked twice until one of both goes without it', async () => {
  addRecord(ownedGear, { id: 'lens', label: 'Velden 50', quantity: 1 })
  const [ben, dora] = ['Ben', 'Dora'].map((renter_name) =>
    createSubrental({
      renter_name,
      status: 'accepted',
      start_date: '2099-03-01',
      end_date: '2099-03-03',
      items: [{ id: renter_name, gear_id: 'lens', name: 'Velden 50', quantity: 1 }],
    }),
  ) as [RentalTransaction, RentalTransaction]
  await notifyGearTwice({ transactionId: dora.id, renterName: 'Dora', gearName: 'Velden 50', others: 'Ben' })
  await takeBackTwiceNews()
  expect(await told('gear_twice')).toEqual([false])
  updateSubrental(ben.id, { start_date: '2099-04-01', end_date: '2099-04-03' })
  await takeBackTwiceNews()
  expect(await told('gear_twice')).toEqual([])
})
