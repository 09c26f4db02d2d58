/*
 * Checks that `readPushState` waits for `ready` when `getRegistration` finds nothing yet, and then
 * answers `off` instead of `unavailable`, as permission is undecided and no subscription exists.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { readPushState } from './pushOnThisDevice'

vi.mock('@/data/auth/authState', () => ({ getCurrentUid: () => 'ada' }))
afterEach(() => vi.unstubAllGlobals())

it('offers messages on the first visit, too, once its worker has come', async () => {
  const pushManager = { getSubscription: async () => null }
  vi.stubGlobal('Notification', { permission: 'default' })
  vi.stubGlobal('navigator', {
    serviceWorker: { getRegistration: async () => undefined, ready: Promise.resolve({ pushManager }) },
  })
  expect(await readPushState()).toBe('off')
})
