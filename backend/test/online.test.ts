import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import {
  answerConnection,
  askToConnect,
  endConnection,
  fetchConnections,
} from '../../app/src/data/crew-availability/services/connections'
import { followOnline, showOnline } from '../../app/src/data/crew-availability/services/online'
import { createBackendSyncServer } from '../../app/src/data/sync/rows/backendSyncServer'
import { op } from '../../app/src/data/sync/testing/testSyncServer'
import { limits } from '../src/limits'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  limits.presenceCheckSeconds = 1
  server = await startTestServer()
})
afterAll(() => server.stop())

it('shows who is online to connections alone, until one of them ends that', async () => {
  const ada = await server.addPerson()
  const ben = await server.addPerson()
  const stranger = await server.addPerson()
  await askToConnect(ada.client, ben.email)
  const [connection] = await fetchConnections(ben.client)
  const id = connection?.id ?? ''
  await answerConnection(ben.client, id, true)

  const stopAda = showOnline(ada.client, ada.uid)
  const seen = { ben: false, stranger: false }
  const follow = () => followOnline(ben.client, ada.uid, (isOnline) => (seen.ben = isOnline))
  let stop = follow()
  followOnline(stranger.client, ada.uid, (isOnline) => (seen.stranger = isOnline))
  const expectSeen = (isOnline: boolean) => vi.waitFor(() => expect(seen.ben).toBe(isOnline), 10_000)
  await expectSeen(true)
  expect(seen.stranger).toBe(false)

  const showToBen = (share_presence: boolean) =>
    createBackendSyncServer(ada.client, ada.uid).applyBatch(randomUUID(), 'device', [
      op(ben.uid, {
        type: 'shareSettings',
        data: { id: ben.uid, owner_user_id: ada.uid, connected_user_id: ben.uid, share_presence },
      }),
    ])
  await showToBen(false)
  await expectSeen(false) // Also on a channel that is open.
  stop()
  await server.sql("update sync_entities set data = data - 'share_presence' where type = 'shareSettings'")
  stop = follow()
  await expectSeen(true)
  await endConnection(ben.client, id)
  await expectSeen(false)
  stop()
  stopAda()
})

it('misses a device that is gone without a goodbye, and no other', async () => {
  const { anonKey } = await (await fetch(`${server.address}/api/config`)).json()
  const address = `${server.address.replace('http', 'ws')}/realtime/v1/websocket?apikey=${anonKey}`
  const present = new WebSocket(address)
  const gone = new WebSocket(address, { autoPong: false })
  await new Promise((resolve) => gone.once('close', resolve))
  expect(present.readyState).toBe(WebSocket.OPEN)
  present.close()
})
