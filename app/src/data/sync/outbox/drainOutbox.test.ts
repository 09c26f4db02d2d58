import { expect, it, vi } from 'vitest'
import { syncDb } from '../syncDb'
import { installSyncEngine, syncEngine } from '../syncEngine'
import { syncEngineState } from '../syncEngineState'
import { countOfProject } from './drainOutbox'
import { createOutbox, type OutboxItem } from './outbox'

const outbox = createOutbox(syncDb)
const item = (type: string, entityId: string): OutboxItem => ({
  type,
  entityId,
  operation: 'write',
  timestamp: 0,
})
const read = (_: string, id: string) => ({ id, projectId: id === 'pickup' ? 'p' : 'other' })

it('says whether everything of a project has reached the server, and why not', async () => {
  await outbox.add([item('projects', 'p'), item('timelineEvents', 'pickup'), item('projects', 'q')])
  expect(await syncEngine.drainOutbox()).toEqual({
    drained: false,
    reason: 'offline_or_signed_out',
    remaining: 3,
  })

  Object.assign(syncEngineState, { isOnline: true, currentUserUid: 'me' })
  const flushNow = vi.fn(async () => {
    throw new Error('offline')
  })
  const engine = {
    enqueueChange: async () => {},
    flushNow: flushNow as () => Promise<void>,
    sendAgain: async () => 0,
    countOfProject: (id: string) => countOfProject({ read }, outbox.getAll(), id),
  }
  installSyncEngine(engine)
  expect(await syncEngine.flushProjectOutbox('p', { drainTimeoutMs: 150 })).toMatchObject({
    ok: false,
    pending: 2,
  })
  expect(await syncEngine.drainOutbox({ timeoutMs: 150 })).toMatchObject({ drained: false, remaining: 3 })

  // The network is back, and one record of another project is refused for now.
  engine.flushNow = async () => outbox.remove((await outbox.getAll()).slice(0, 2))
  installSyncEngine({ ...engine })
  expect(await syncEngine.flushProjectOutbox('p', { drainTimeoutMs: 500 })).toEqual({ ok: true, pending: 0 })
  expect(await syncEngine.drainOutbox()).toEqual({ drained: true, remaining: 0 })

  // Nobody has looked yet for what the server lacks.
  syncEngineState.isProcessingOutbox = true
  installSyncEngine(null)
  await outbox.remove(await outbox.getAll())
  expect(await syncEngine.flushProjectOutbox('p', { drainTimeoutMs: 50 })).toMatchObject({ ok: false })
  syncEngineState.isProcessingOutbox = false
  expect(await syncEngine.flushProjectOutbox('p', { drainTimeoutMs: 50 })).toEqual({ ok: true, pending: 0 })
})
