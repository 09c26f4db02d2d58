import { afterEach, expect, it } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'
import { announceSyncTroubles } from './syncNotices'

afterEach(() => {
  Object.assign(syncEngineState, { isOnline: true, pendingCount: 0, currentUserUid: null })
})

it('warns of a long queue while nothing travels, and not again within ten minutes', () => {
  let time = 0
  let told: (string | undefined)[] = []
  registerNotificationAddHandler(async ({ id }) => {
    told.push(id)
    return null
  })
  const stop = announceSyncTroubles(() => time)
  const look = () => {
    told = []
    updatePublicStatus()
    return told
  }
  Object.assign(syncEngineState, { isOnline: true, currentUserUid: 'me', pendingCount: 8000 })
  expect(look()).toEqual([])
  syncEngineState.isOnline = false
  expect([look(), look()]).toEqual([['sync_outbox_nearly_full'], []])
  time += 11 * 60_000
  expect(look()).toEqual(['sync_outbox_nearly_full'])
  stop()
})
