import type { SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import {
  createSessionLock,
  type WindowLocks,
} from '../../app/src/data/document-sessions/services/createSessionLock'
import { createNumberRegister } from '../../app/src/data/invoices/services/numberRegister'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

/** The locks of one browser, as far as they are used here. */
function createBrowser(): WindowLocks {
  let loseLock: (() => void) | null = null
  return {
    async request(_, { steal }, use) {
      // Who asks without stealing is not queued: the callback runs at once with null instead of a
      // lock.
      if (loseLock && !steal) return use(null)
      loseLock?.()
      // Stealing rejects this promise, which ends the earlier holder's request with an error even
      // though its callback has not finished.
      const lost = new Promise((_resolve, reject) => {
        loseLock = () => reject(new Error('stolen'))
      })
      const isLeft = Promise.resolve(use({})).then(() => {
        loseLock = null
      })
      return Promise.race([isLeft, lost])
    },
  }
}

it('opens an invoice for editing in one window of one device', async () => {
  const { device, user } = await server.signUp('ida@example.org')
  const laptop = createBrowser()
  const open = (locks: WindowLocks, client: SupabaseClient | null = device) =>
    createSessionLock('invoice', 'i', { openClient: async () => client, label: 'Laptop', locks })
  // The first two share the laptop's locks, while the phone gets a browser of its own. So the
  // window is turned away within the browser, and the phone by the server.
  const first = open(laptop)
  const window = open(laptop)
  const phone = open(createBrowser())
  const states = () => [first, window, phone].map((lock) => lock.getStatus().state)
  for (const lock of [first, window, phone]) await lock.start()
  expect(states()).toEqual(['held', 'foreign', 'foreign'])

  await window.takeOver()
  await vi.waitFor(() => expect(states()).toEqual(['foreign', 'held', 'foreign']), 10_000)
  // The phone cannot steal the laptop's lock, so the window finds out when it starts again.
  await phone.takeOver()
  await window.start() // its next sign of life
  expect(states()).toEqual(['foreign', 'foreign', 'held'])

  const seal = 'a'.repeat(64)
  const register = createNumberRegister(device)
  await register.issueNumber({ documentId: 'i', kind: 'invoice', year: 2026, seal })
  const date = new Date().toLocaleDateString('sv', { timeZone: 'Europe/Berlin' })
  const cancel = (sessionId?: string) =>
    register.cancelInvoice({ originalId: 'i', documentId: 'x', seal, date, sessionId })
  // The cancellation names the session that asks for it. The window lost the invoice to the phone
  // and is refused, whereas the phone may go on.
  await expect(cancel(window.sessionId)).rejects.toMatchObject({ reason: 'openElsewhere' })
  expect(await cancel(phone.sessionId)).toMatchObject({ id: 'x', isRefused: false })

  // The phone has died. Nobody waits for it longer than half a minute.
  await server.sql("update document_sessions set seen_at = now() - interval '31 seconds'")
  // With the phone unseen for 31 seconds, an ordinary start is enough and nothing has to be taken
  // over.
  await window.start()
  expect(window.getStatus().state).toBe('held')
  await Promise.all([first, window, phone].map((lock) => lock.release()))
  expect(await server.sql('select * from document_sessions where uid = $1', [user.id])).toEqual([])

  // A page that loads again has not said goodbye.
  const load = () =>
    createSessionLock('invoice', 'j', {
      openClient: async () => device,
      label: 'Laptop',
      locks: createBrowser(),
      deviceId: 'laptop',
    })
  const before = load()
  const after = load()
  await before.start()
  // The earlier page still holds the document and was not released. The same device id lets the
  // new one in without a takeover.
  await after.start()
  expect(after.getStatus().state).toBe('held')
  await Promise.all([before.release(), after.release()])

  // Without a client there is no server to ask, and the document opens for editing all the same.
  const offline = open(createBrowser(), null)
  await offline.start()
  expect(offline.getStatus().state).toBe('held')
  await offline.release()
})
