import { afterEach, expect, it } from 'vitest'
import { syncEngineState } from '@/data/sync'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { toastStore } from '@/shared/services/showToast'
import { announceSyncTroubles } from './syncNotices'

afterEach(() => {
  Object.assign(syncEngineState, { isOnline: true, pendingCount: 0, currentUserUid: null })
})

it('warns of a long queue while nothing travels, and not again within ten minutes', () => {
  let time = 0
  const stop = announceSyncTroubles(() => time)
  const look = () => {
    toastStore.setState([], true)
    updatePublicStatus()
    return toastStore.getState().length
  }
  Object.assign(syncEngineState, { isOnline: true, currentUserUid: 'me', pendingCount: 8000 })
  expect(look()).toBe(0)
  syncEngineState.isOnline = false
  expect([look(), look()]).toEqual([1, 0])
  time += 11 * 60_000
  expect(look()).toBe(1)
  stop()
})
