/*
 * Checks that `countToolUse` waits for the consent to be read before it decides whether to send
 * its one call to the server.
 */
import { expect, it, vi } from 'vitest'
import { countToolUse } from './countToolUse'

/**
 * Hoisted because the `vi.mock` factories run before the imports and share this state.
 */
const world = vi.hoisted(() => ({ answer: 'granted', status: 'unknown', rpc: vi.fn() }))
vi.mock('@/data/backendClient', () => ({ loadBackendClient: async () => ({ rpc: world.rpc }) }))
vi.mock('@/data/auth', () => ({
  authSettled: async () => {},
  getCurrentUid: () => 'jana',
  consentMirror: { get: () => ({ status: world.status }) },
  // Only this read moves the status on from "unknown".
  readCloudSyncConsent: async () => {
    world.status = world.answer
  },
}))

it.each([
  ['granted', 1],
  ['withdrawn', 0],
])('counts a tool that is the first page of a visit by a consent that is %s', async (answer, times) => {
  Object.assign(world, { answer, status: 'unknown' })
  world.rpc.mockClear()
  await countToolUse('/pdf-tools/merge-pdf')
  expect(world.rpc).toHaveBeenCalledTimes(times)
})
