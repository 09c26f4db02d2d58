/*
 * Runs the calendar worker against a faked worker scope, with a Map as its cache and a list of the
 * notifications it showed. Each test gets a freshly loaded worker, sends it events through the
 * listeners it registered, and moves a fake clock to let its timers ring. The stubs must stand
 * before the worker is loaded, because it registers its listeners while loading.
 */
import { dayMs } from '@common/wallTime'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const origin = 'https://kelvora.example'
/**
 * The glob gives a function that imports later, so the worker doesn't run before its globals are
 * stubbed.
 */
const loadWorker = import.meta.glob('./calendar-sw.ts')['./calendar-sw.ts']

const start = Date.parse('2026-03-01T08:00:00Z')

let held: Map<string, Response>
let shown: { title: string; options: NotificationOptions }[]
let send: (type: string, event?: object) => Promise<unknown>
const openWindow = vi.fn()
const page = { url: `${origin}/project/p`, focus: vi.fn(), postMessage: vi.fn() }
let windows: object[]

const tell = (type: string, payload?: object, from = `${origin}/`, ports: object[] = []) =>
  send('message', { data: { type, payload }, source: { url: from }, ports })
const titles = () => shown.map(({ title }) => title)

beforeEach(async () => {
  vi.useFakeTimers({ now: start })
  vi.spyOn(console, 'info').mockReturnValue()
  held = new Map()
  shown = []
  windows = []
  // Brings plain paths and request objects to one full address, so that what was put under
  // "/reminder-r" is found again under the address that keys() lists.
  const at = (key: string | { url: string }) => new URL(typeof key === 'string' ? key : key.url, origin).href
  const cache = {
    keys: async () => [...held.keys()].map((url) => ({ url })),
    // A body can be read just once; the clone lets the same entry be read again.
    match: async (key: string) => held.get(at(key))?.clone(),
    // As in browsers, which read the response first.
    put: async (key: string, response: Response) =>
      void held.set(at(key), new Response(await response.text())),
    delete: async (key: string) => held.delete(at(key)),
  }
  const listeners = new Map<string, (event: object) => void>()
  vi.stubGlobal('caches', { open: async () => cache, keys: async () => [] })
  // There is no navigator in this scope, so the worker rings without taking a lock.
  vi.stubGlobal('self', {
    location: { origin },
    registration: {
      showNotification: async (title: string, options: NotificationOptions) => shown.push({ title, options }),
    },
    clients: { matchAll: async () => windows, openWindow },
    addEventListener: (type: string, listener: (event: object) => void) => listeners.set(type, listener),
  })
  // The worker holds its queue of messages in a module variable, and its listeners belong to one
  // stubbed scope. Without the reset the next test would get the module that is already loaded.
  vi.resetModules()
  await loadWorker?.()
  // Resolves once the work handed to waitUntil is done, as a browser would keep the worker alive
  // for it.
  send = async (type, event = {}) => {
    const work: Promise<unknown>[] = []
    listeners.get(type)?.({ ...event, waitUntil: (job: Promise<unknown>) => work.push(job) })
    return Promise.all(work)
  }
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const reminder = { id: 'r', title: 'Dune', body: 'starts in 1 day', timestamp: start + 1000, projectId: 'p' }

test('rings once and at the latest time, or not at all once a page took it or it was cancelled', async () => {
  await tell('SCHEDULE_REMINDER', reminder)
  await tell('SCHEDULE_REMINDER', { ...reminder, timestamp: start + 5000 }) // moved
  // Sent without waiting in between: the cancelling must still come after the writing, or the
  // entry would stay.
  await Promise.all([
    tell('SCHEDULE_REMINDER', { ...reminder, id: 'gone' }),
    tell('CANCEL_REMINDER', { reminderId: 'gone' }),
  ])
  // 30 days are 2,592,000,000 ms, more than the 2,147,483,647 that a timer can wait. It gets no
  // timer and stays stored for a later check.
  await tell('SCHEDULE_REMINDER', { ...reminder, id: 'far', timestamp: start + 30 * dayMs })
  // The first timer fires after one second, finds the stored time moved to five, and stays silent.
  await vi.advanceTimersByTimeAsync(4000)
  expect(shown).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  expect(titles()).toEqual(['Dune'])
  await tell('CHECK_MISSED_REMINDERS')
  expect(titles()).toEqual(['Dune'])

  // Sets the clock without firing timers. The first check shows the far reminder and removes it,
  // so the second finds nothing.
  vi.setSystemTime(start + 31 * dayMs)
  await send('periodicsync', { tag: 'calendar-check' })
  await send('sync', { tag: 'calendar-reminders-sync' })
  expect(titles()).toEqual(['Dune', 'Missed: Dune'])
})

test('does not tell of what is over, or of what another origin sends', async () => {
  await tell('SCHEDULE_REMINDER', { ...reminder, timestamp: start - 2, until: start - 1 })
  // This address begins with the own origin as text, but no slash follows it. The message is
  // dropped before anything is stored.
  await tell(
    'SCHEDULE_REMINDER',
    { ...reminder, id: 'other', timestamp: start - 1 },
    `${origin}.evil.example/`,
  )
  await tell('CHECK_MISSED_REMINDERS')
  expect([shown, held.size]).toEqual([[], 0])
})

test('tells a day ahead of maintenance, again at each check', async () => {
  const item = { gearLabel: 'Dolly', maintenanceType: 'Wheel', notes: '' }
  const dueIn = (hours: number) => new Date(start + hours * 3_600_000).toISOString()
  // 23 hours lie within the day ahead that the check looks at, 30 hours don't.
  await tell('SCHEDULE_MAINTENANCE_REMINDER', { ...item, gearId: 'a', dueDate: dueIn(23) })
  await tell('SCHEDULE_MAINTENANCE_REMINDER', { ...item, gearId: 'b', dueDate: dueIn(30) })
  await send('sync', { tag: 'maintenance-check' })
  await send('sync', { tag: 'maintenance-check' })
  expect(titles()).toEqual(['Maintenance Soon: Dolly', 'Maintenance Soon: Dolly'])
  await tell('CANCEL_MAINTENANCE_REMINDER', { gearId: 'b' })
  // Passes both due times. The entry for "b" is gone, so its timer shows nothing.
  await vi.advanceTimersByTimeAsync(31 * 3_600_000)
  expect(titles().slice(2)).toEqual(['Maintenance Due: Dolly'])
})

test('leads a click to the open page, which goes there itself, else to a new one', async () => {
  const click = (data: object, action = '') =>
    send('notificationclick', { action, notification: { data, close: () => {} } })
  // The route in the data is ignored, and the slash in the id is encoded so that it can't become a
  // part of the path.
  await click({ projectId: 'a/b', route: 'https://evil.example' })
  await click({ gearId: 'g' }, 'dismiss')
  await click({ projectId: 'p', type: 'departure_reminder' })
  expect(openWindow.mock.calls).toEqual([['/project/a%2Fb'], ['/driving-mode']])
  // A window without an address is passed over, and the page after it is taken.
  windows = [{ url: '' }, page]
  await click({ projectId: 'p' })
  expect(page.postMessage).toHaveBeenCalledWith({ type: 'OPEN_PATH', path: '/project/p?tab=calendar' })
  expect(page.focus).toHaveBeenCalledOnce()
})
