/*
 * Runs a real session lock against a small fake server, then reads the sessions back as two
 * different devices.
 */
import { expect, it } from 'vitest'
import type { BackendClient } from '@/data/backendClient'
import { createSessionLock, type WindowLocks } from './createSessionLock'
import { readSessions } from './readSessions'

it('tells other devices what is open here, and never this one, which may just have left it', async () => {
  const rows: object[] = []
  const client = {
    rpc: async (_: string, given: Record<string, unknown>) => {
      const { p_document_id: document_id, p_session_id: session_id, p_device_label: device_label } = given
      rows.push({ document_id, session_id, device_label })
      return { data: { session_id } }
    },
    // This ignores the kind and the time asked for, so only the filter by device decides what
    // comes back.
    from: () => ({ select: () => ({ eq: () => ({ gt: async () => ({ data: rows }) }) }) }),
  } as unknown as BackendClient
  // Grants each request at once. Without `locks` the session id would be random and not begin with
  // the device's id, and 'laptop' would see its own session.
  const locks: WindowLocks = { request: async (_, __, use) => use({}) }
  const lock = createSessionLock('invoice', 'i', {
    openClient: async () => client,
    label: 'Chrome on Linux',
    locks,
    deviceId: 'laptop',
  })
  await lock.start()
  expect(await readSessions(client, 'invoice', 'phone')).toEqual(new Map([['i', 'Chrome on Linux']]))
  expect(await readSessions(client, 'invoice', 'laptop')).toEqual(new Map())
})
