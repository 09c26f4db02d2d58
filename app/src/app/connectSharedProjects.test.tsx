import { expect, it, vi } from 'vitest'
import { ensureStaleBaselineMigration } from '@/data/collab/ensureStaleBaselineMigration'
import { plainVault } from '@/data/sync/testing/SharedVault'
import { connectSharedProjects } from './connectSharedProjects'

it('asks the server for nothing more once the person has signed out', async () => {
  const rpc = vi.fn(() => ({ abortSignal: async () => ({ data: [], error: null }) }))
  const channel = { on: () => channel, subscribe: () => channel }
  const client = { rpc, channel: () => channel, removeChannel: () => {} }
  const sharing = connectSharedProjects({
    client: client as never,
    uid: 'me',
    deviceId: 'page',
    vault: plainVault,
    mayLeaveDevice: () => true,
  })
  const stop = sharing.lead()
  stop()
  await ensureStaleBaselineMigration()
  expect(rpc).not.toHaveBeenCalled()
  const stopAgain = sharing.lead()
  await expect.poll(() => rpc.mock.calls).toHaveLength(1)
  stopAgain()
})
