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

it('knows which projects are shared before it takes in the own records that rested meanwhile', async () => {
  const head = { project_id: 'p', project_name: 'Kaltes Ufer', owner_uid: 'me', role: 'owner' }
  const rpc = () => ({
    abortSignal: () => ({ throwOnError: async () => ({ data: [head], error: null }) }),
  })
  const sharing = connectSharedProjects({
    client: { rpc } as never,
    uid: 'me',
    deviceId: 'page',
    vault: plainVault,
    mayLeaveDevice: () => true,
  })
  const server = sharing.withSharedProjects({ fetchRows: async () => [] } as never)
  await server.fetchRows(0, 1)
  expect(sharing.isElsewhere('projects', 'p')).toBe(true)
})
