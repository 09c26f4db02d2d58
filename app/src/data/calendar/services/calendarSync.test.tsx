import { beforeEach, expect, test, vi } from 'vitest'
import { consentMirror } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import type { Changes } from '@/data/changes'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { syncEngineState } from '@/data/sync'
import { appStorage, getSetting, setSetting } from '@/shared/services/settings'
import { processQueuedCalendarEvents, queueCalendarEvent, syncCalendarEvent } from './calendarSync'
import { mirrorEvents } from './mirrorEvents'

vi.mock(import('@/data/backendClient'), async (original) => ({
  ...(await original()),
  needBackendClient: vi.fn(),
}))

const upsert = vi.fn()
const event = (id: string) => ({ id, title: id, start: '2026-05-01', end: '2026-05-01' })
const queued = () =>
  getSetting<{ event: { id: string }; retryCount: number }[]>('calendar_sync_queue', []).map(
    ({ event: { id }, retryCount }) => `${id} ${retryCount}`,
  )

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
  setSetting('calendar_sync_queue', null)
  upsert.mockReset().mockResolvedValue({ error: null })
  vi.mocked(needBackendClient).mockResolvedValue({ from: () => ({ upsert }) } as never)
  Object.assign(syncEngineState, { currentUserUid: 'ada', isOnline: true })
  consentMirror.set({ uid: 'ada', status: 'granted' })
})

test('an event without notes does not clear those on the server, and nothing leaves without consent', async () => {
  expect(await syncCalendarEvent(event('a'))).toEqual({ success: true, version: 1 })
  expect(upsert.mock.lastCall?.[0]).not.toHaveProperty('notes')
  consentMirror.set({ uid: 'ada', status: 'withdrawn' })
  expect(await syncCalendarEvent(event('a'))).toEqual({ success: false, offline: true })
  expect(upsert).toHaveBeenCalledTimes(1)
})

test('the queue goes out in fives, keeps what is added meanwhile, and gives up after three tries', async () => {
  for (let index = 0; index < 12; index++) queueCalendarEvent(event(`${index}`))
  const running: number[] = []
  let open = 0
  upsert.mockImplementation(async () => {
    running.push(++open)
    await new Promise((resolve) => setTimeout(resolve, 5))
    open--
    return { error: null }
  })
  const sending = processQueuedCalendarEvents()
  queueCalendarEvent(event('new'))
  expect(await sending).toMatchObject({ processed: 12 })
  expect([Math.max(...running), queued()]).toEqual([5, ['new 0']])

  for (const status of [0, 503]) {
    upsert.mockResolvedValue({ error: { message: 'Failed to fetch' }, status })
    await processQueuedCalendarEvents()
    expect(queued()).toEqual(['new 0']) // nothing was tried
  }
  upsert.mockResolvedValue({ error: { message: 'no' } })
  for (const expected of [['new 1'], ['new 2'], ['new 3']]) {
    await Promise.all([processQueuedCalendarEvents(), processQueuedCalendarEvents()])
    expect(queued()).toEqual(expected)
  }
  upsert.mockClear()
  const { failed } = await processQueuedCalendarEvents()
  expect([failed, queued()]).toEqual([[{ id: 'new', error: 'Max retries exceeded' }], []])
  expect(upsert).not.toHaveBeenCalled()
})

/** `tell` says which events somebody has edited. */
async function mirrorEdits() {
  let tell: (changes: Changes) => void = () => {}
  const stop = await mirrorEvents([], (listener) => {
    tell = listener
    return () => {}
  })
  return {
    tell: (...events: CalendarEvent[]) =>
      tell(events.map((after) => ({ key: 'calendarEvents', id: after.id, after }))),
    stop,
  }
}

test('what waits of an event never replaces what was sent of it since', async () => {
  const { tell, stop } = await mirrorEdits()
  queueCalendarEvent({ ...event('a'), title: 'Before' })
  tell({ ...event('a'), title: 'After' })
  await vi.waitFor(() => expect(upsert).toHaveBeenCalled())
  await processQueuedCalendarEvents()
  stop()
  expect(upsert.mock.calls.flatMap(([rows]) => rows).map(({ title }) => title)).toEqual(['After'])
})

test('a whole calendar goes out in few requests, none of which empties a column, and waits where one fails', async () => {
  const events = Array.from({ length: 600 }, (_, index) => event(`${index}`))
  const noted = { ...event('noted'), notes: 'Bring the keys' }
  upsert.mockResolvedValueOnce({ error: null }).mockResolvedValueOnce({ error: { message: 'no' } })
  const stop = await mirrorEvents([...events, noted], () => () => {})
  stop()
  const requests = upsert.mock.calls.map(([rows]) => rows as object[])
  expect(requests.map((rows) => rows.length)).toEqual([500, 100, 1])
  for (const rows of requests) expect(new Set(rows.map((row) => Object.keys(row).join())).size).toBe(1)
  expect(queued()).toEqual(events.slice(500).map(({ id }) => `${id} 0`))
})

test('many events that come at once without a network are written down in one go', async () => {
  const { tell, stop } = await mirrorEdits()
  queueCalendarEvent(event('0'))
  syncEngineState.isOnline = false
  const write = vi.spyOn(appStorage, 'set')
  const ids = ['0', '1', '2', '3']
  tell(...ids.map(event))
  await Promise.resolve()
  expect([write.mock.calls.length, queued()]).toEqual([1, ids.map((id) => `${id} 0`)])
  stop()
})

test('a start sends what the server lacks or has in an older version, and asks for nothing else of the events', async () => {
  const rows = ['same', 'older'].map((id) => ({ id, updated_at: '2026-05-01T10:00:00Z' }))
  const query = { eq: () => query, order: async () => ({ data: rows, error: null }) }
  const select = vi.fn((_columns: string) => query)
  vi.mocked(needBackendClient).mockResolvedValue({ from: () => ({ upsert, select }) } as never)
  const edited = (id: string, hour: string) => ({ ...event(id), updated_at: `2026-05-01T${hour}:00:00Z` })
  const stop = await mirrorEvents(
    [edited('same', '09'), edited('older', '11'), edited('new', '09'), { ...event('gone'), deleted: true }],
    () => () => {},
  )
  stop()
  expect(upsert.mock.calls.flatMap(([sent]) => sent).map(({ id }) => id)).toEqual(['older', 'new'])
  expect(select.mock.calls).toEqual([['id,updated_at']])
})
