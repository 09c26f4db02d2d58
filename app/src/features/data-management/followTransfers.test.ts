/*
 * Checks that followTransfers queues what the server lacks when it starts, using a faked backend
 * client. The fake answers reads with rows derived from the same records the app state holds, so
 * at first both sides know the same ids.
 */
import { expect, it, vi } from 'vitest'
import { updateTransferSession } from '@/core/data-management'
import { replaceAppState } from '@/core/state'
import type { BackendClient } from '@/data/backendClient'
import { createEmptyState } from '@/data/createEmptyState'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { manyCopiedCards } from '../../../test/copiedCards'
import { followTransfers } from './followTransfers'

const copied = manyCopiedCards(2, 1)
const times = { updated_at: '2026-01-02', changed_at: '2026-01-02T18:00:00Z' }
const sent = {
  transfer_sessions: copied.transferSessions?.map(({ id }) => ({ id, ...times })),
  offloads: copied.offloads?.map(({ id }) => ({ id, ...times })),
}
/**
 * Records table and start of each read, which lets the test see how far the comparison has come.
 */
const read = vi.fn()
function from(table: keyof typeof sent) {
  // Each filter returns the same object and filters nothing, so the second run gets all rows
  // again.
  const rows = {
    select: () => rows,
    gte: () => rows,
    in: () => rows,
    order: () => rows,
    range: (start: number) => ({
      throwOnError: async () => {
        read(table, start)
        return { data: sent[table]?.slice(start) }
      },
    }),
  }
  return rows
}
/**
 * Reports SUBSCRIBED at once, which is what sets off the comparison.
 */
const channel = { on: () => channel, subscribe: (tell: (state: string) => void) => tell('SUBSCRIBED') }
const client = { from, realtime: { setAuth: async () => {} }, channel: () => channel, removeChannel() {} }
vi.mock('@/data/backendClient', async (original) => ({
  ...(await original<object>()),
  loadBackendClient: async () => client as unknown as BackendClient,
}))

it('sends what was copied while nobody followed, as on a page that opened without a network', async () => {
  replaceAppState({ ...createEmptyState(), ...copied })
  const stop = await followTransfers('jonas')
  // Offloads are compared after sessions, so this read proves that the sessions are done.
  await vi.waitFor(() => expect(read).toHaveBeenCalledWith('offloads', 2))
  stop()

  // Nothing listens for changes now, so the edit itself queues nothing. The next start finds the
  // server's updated_at older than the edit and queues the id.
  updateTransferSession('copied-2026-01-02', { label: 'Night' })
  await followTransfers('jonas')
  const lacking = { key: 'transferSessions', ids: ['copied-2026-01-02'] }
  await vi.waitFor(async () => expect((await listSideEffects()).at(-1)?.payload).toEqual(lacking))
})
