import { afterEach, expect, it, vi } from 'vitest'
import { notificationCenterService } from '@/data/notifications'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'
import { pause } from '@/shared/utils/pause'
import { announceSyncTroubles } from './syncNotices'

afterEach(() => {
  Object.assign(syncEngineState, { isOnline: true, pendingCount: 0, currentUserUid: null })
})

it('warns of a long queue while nothing travels, and not again within ten minutes', async () => {
  // Only storage would take time here.
  vi.spyOn(notificationCenterService, 'deleteNotification').mockResolvedValue(true)
  let time = 0
  let told: (string | undefined)[] = []
  registerNotificationAddHandler(async ({ id }) => {
    told.push(id)
    return null
  })
  const stop = announceSyncTroubles(() => time)
  const look = async () => {
    told = []
    updatePublicStatus()
    await pause()
    return told
  }
  Object.assign(syncEngineState, { isOnline: true, currentUserUid: 'me', pendingCount: 8000 })
  expect(await look()).toEqual([])
  syncEngineState.isOnline = false
  expect([await look(), await look()]).toEqual([['sync_outbox_nearly_full'], []])
  time += 11 * 60_000
  expect(await look()).toEqual(['sync_outbox_nearly_full'])
  stop()
})

it('names a damaged record, which no newer version would read either', async () => {
  registerNotificationAddHandler(notificationCenterService.addNotification)
  const stop = announceSyncTroubles()
  const damagedRecords = [
    { type: 'contacts', entityId: 'c1', data: { name: 'Ida' }, reason: 'oversized texts' },
  ]
  Object.assign(syncEngineState, { currentUserUid: 'me', unreadableCount: 1, damagedRecords })
  updatePublicStatus()
  const told = async () =>
    (await notificationCenterService.getAllNotifications()).map(({ message }) => message)
  await expect.poll(told).toEqual([expect.stringContaining('Ida (contacts): oversized texts')])
  Object.assign(syncEngineState, { unreadableCount: 0, damagedRecords: [] })
  await notificationCenterService.deleteNotification('sync_dropped')
  stop()
})

it('lets what was read stay read while a trouble lasts, and tells of it anew when it returns', async () => {
  registerNotificationAddHandler(notificationCenterService.addNotification)
  let time = 0
  const find = async () =>
    (await notificationCenterService.getAllNotifications()).find(({ id }) => id === 'sync_dropped_batch')
  const show = (unreadableCount: number) => {
    time += 11 * 60_000
    Object.assign(syncEngineState, { currentUserUid: 'me', unreadableCount })
    updatePublicStatus()
  }
  let stop = announceSyncTroubles(() => time)
  show(2)
  await expect.poll(find).toMatchObject({ read: false })
  await notificationCenterService.markAsRead('sync_dropped_batch')
  stop()
  stop = announceSyncTroubles(() => time) // the page was loaded anew
  show(3)
  await expect.poll(async () => (await find())?.message).toContain('3')
  expect(await find()).toMatchObject({ read: true })
  show(0)
  show(1)
  await expect.poll(find).toMatchObject({ read: false })
  stop()
})
