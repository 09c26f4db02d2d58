import { expect, it } from 'vitest'
import { takeBack } from '@/core/records'
import { createSubrental, deleteSubrentals, updateSubrental } from '@/core/rental'
import { notificationCenterService as center } from '@/data/notifications'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { forgetLateNews, takeBackLateNews, tellOfLateRentals } from './lookAfterSubrentals'

const told = async () => (await center.getAllNotifications()).map(({ read }) => read)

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
  await forgetLateNews([rental])
  expect(await told()).toEqual([])
  takeBack(changes)
  await tellOfLateRentals(new Date('2026-03-12T12:00'))
  expect(await told()).toEqual([false])
})
