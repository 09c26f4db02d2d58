import { afterEach, expect, it, vi } from 'vitest'
import { putCustomDevices } from '@/core/devices'
import { addOwnedGear, updateOwnedGear } from '@/core/owned-gear'
import { notificationCenterService as center } from '@/data/notifications'
import { tickMaintenance } from '@/data/owned-gear'
import { forgetDoneMaintenance } from './forgetDoneMaintenance'
import announceDueGear from './onStart/announceDueGear'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const told = async () =>
  (await center.getAllNotifications()).map(({ read, metadata }) => [metadata?.dueDate, read])

const entry = {
  id: 'clean',
  type: 'cleaning' as const,
  due_date: '2026-01-01',
  notes: '',
  completed: false,
  completed_at: null,
  created_at: '2025-12-01T08:00:00Z',
}

it('no longer tells of maintenance that is done, and tells of the next one anew', async () => {
  const [lens] = addOwnedGear([{ label: 'Velden 35', maintenance_schedule: [entry] }])
  const ids = [lens?.id ?? '']
  await announceDueGear()
  await center.markAllAsRead()
  await forgetDoneMaintenance()
  expect(await told()).toEqual([['2026-01-01', true]])

  updateOwnedGear(ids, ({ maintenance_schedule = [], ...item }) => ({
    ...item,
    maintenance_schedule: tickMaintenance(maintenance_schedule, 'clean', true, '2026-01-02'),
  }))
  await forgetDoneMaintenance()
  expect(await told()).toEqual([])

  updateOwnedGear(ids, (item) => ({
    ...item,
    maintenance_schedule: [{ ...entry, id: 'again', due_date: '2026-02-01' }],
  }))
  await announceDueGear()
  expect(await told()).toEqual([['2026-02-01', false]])
})

it('calls gear without a name of its own as its device', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ cameras: { One: { id: 'one', name: 'One' } } }))
  putCustomDevices([{ id: 'dolly', name: 'Dolly M2', category: 'cameraSupport' }])
  addOwnedGear([{ device_library_item_id: 'dolly', maintenance_schedule: [entry] }])
  await announceDueGear()
  const titles = (await center.getAllNotifications()).map(({ title }) => title)
  expect(titles).toContain('🔧 Maintenance Overdue: Dolly M2')
})

it('tells of gear that falls due while the page is left open', async () => {
  vi.useFakeTimers({ now: new Date('2026-12-31T23:50'), toFake: ['Date'] })
  addOwnedGear([{ label: 'Velden 50', maintenance_schedule: [{ ...entry, due_date: '2027-01-15' }] }])
  await announceDueGear()
  expect(await told()).not.toContainEqual(['2027-01-15', false])
  vi.setSystemTime(new Date('2027-01-01T08:00'))
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(async () => expect(await told()).toContainEqual(['2027-01-15', false]))
})
