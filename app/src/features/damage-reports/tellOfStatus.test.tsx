import { expect, it, vi } from 'vitest'
import { addDamageReport, editDamageReport } from '@/core/damage-reports'
import { putCustomDevices } from '@/core/devices'
import { addRecord, removeRecord } from '@/core/records'
import { createDamageReport } from '@/data/damage-reports'
import { notificationCenterService, routeForNotification } from '@/data/notifications'
import { ownedGear } from '@/data/records/ownedGear'
import { tellOfStatus } from './tellOfStatus'

it('keeps each new status of a report in the bell, where nothing waits', async () => {
  tellOfStatus()
  putCustomDevices([{ id: 'gimbal', name: 'Tarn K6', category: 'gimbals' }])
  const { id: gearId } = addRecord(ownedGear, { device_library_item_id: 'gimbal' })
  const { id } = addDamageReport({ ...createDamageReport({ projectId: 'p' }), affected_items: [gearId] })
  editDamageReport(id, { location: 'Kiel' })
  editDamageReport(id, { status: 'submitted' })
  editDamageReport(id, { status: 'in_review' })
  removeRecord(ownedGear, gearId)
  await vi.waitFor(async () => {
    const told = await notificationCenterService.getAllNotifications()
    expect(told.map(({ title, message, read }) => [title, message, read]).sort()).toEqual([
      ['Damage report: In review', 'Tarn K6', true],
      ['Damage report: Submitted', 'Tarn K6', true],
    ])
    expect(told.map((one) => routeForNotification(one))).toEqual(Array(2).fill(`/damage-reports/${id}`))
  })
})
