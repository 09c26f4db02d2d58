/*
 * Exercises the cloud mirror of notifications against a table held in memory: batched requests,
 * refused pushes, growing gaps after failures, changes made offline and settings taken over from
 * other devices. The backend client is replaced by one whose tables work on the shared `rows`,
 * while `requests` logs how many ids a filter named and `failure` makes requests answer with an
 * error. Because the queue pauses between requests, time is faked, and queued work is awaited
 * through `settled` or `wait`, which move the clock on.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { getSetting } from '@/shared/services/settings'
import type { AppNotification } from '@/types'
import {
  applyRemoteNotificationPrefs,
  notificationCenterService as center,
  sendUnsent,
  setMirrorAccount,
} from '..'
import { batchSyncReadStatus, fetchCloudNotifications, pushNotificationToCloud } from '.'
import { circuitBreaker } from './requestQueue'

vi.mock('@/data/backendClient')

type Row = Record<string, unknown>
let rows: Row[]
let requests: string[]
let failure: Error | null

/** As much of the table as the mirror uses. */
function createTable() {
  // Each `from()` gets its own filter and action. Nothing happens until `then` runs `act`, so
  // filters chained after `update` or `delete` still narrow which rows are hit.
  let pick: (row: Row) => boolean = () => true
  let act = (): Row[] => rows.filter(pick)
  const where = (next: (row: Row) => boolean) => {
    const before = pick
    pick = (row) => before(row) && next(row)
    return table
  }
  const table = {
    select: () => table,
    order: () => table,
    limit: () => table,
    throwOnError: () => table,
    eq: (name: string, value: unknown) => where((row) => row[name] === value),
    lt: (name: string, value: string) => where((row) => String(row[name]) < value),
    filter: (name: string, _: string, list: string) => {
      requests.push(`${list.split(',').length} ids`)
      // The quotation marks belong to the match: `"n1"` isn't found inside `"n10"`, as a bare id
      // would be.
      return where((row) => list.includes(`"${row[name]}"`))
    },
    update(fields: Row) {
      act = () => rows.filter(pick).map((row) => Object.assign(row, fields))
      return table
    },
    delete() {
      act = () => {
        rows = rows.filter((row) => !pick(row))
        return []
      }
      return table
    },
    upsert(row: Row) {
      act = () => {
        // Stands for `ignoreDuplicates`: a known `local_id` leaves its row untouched and answers
        // no id.
        if (rows.some(({ local_id }) => local_id === row.local_id)) return []
        rows.push({ ...row, id: 'cloud' })
        return rows.slice(-1)
      }
      return table
    },
    // biome-ignore lint/suspicious/noThenProperty: the library's requests are sent when they are awaited
    then: (resolve: (answer: object) => void) =>
      resolve(failure ? { error: failure } : { data: act(), error: null }),
  }
  return table
}

const notification: AppNotification = {
  id: 'lens',
  type: 'maintenance',
  title: 'Lens',
  message: 'due',
  read: false,
  archived: false,
  createdAt: '2026-03-01T08:00:00.000Z',
  metadata: {},
}
/** Lets the queue run, which rests between its requests, beside a database that takes real time. */
async function wait(isDone = () => false): Promise<void> {
  // At most 300 turns of 200 ms, a minute of faked time; without `isDone` all of it passes.
  for (let turn = 0; turn < 300 && !isDone(); turn++) {
    await vi.advanceTimersByTimeAsync(200)
    await new Promise((resolve) => setImmediate(resolve))
  }
}
async function settled<T>(work: Promise<T>): Promise<T> {
  let isDone = false
  void work.finally(() => {
    isDone = true
  })
  await wait(() => isDone)
  return work
}

beforeEach(async () => {
  rows = []
  requests = []
  failure = null
  for (const { id } of await center.getAllNotifications({ includeArchived: true }))
    await center.deleteNotification(id)
  // Only these two are faked, because `wait` needs a real `setImmediate`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'], now: new Date('2026-03-02T08:00:00Z') })
  for (const name of ['error', 'info'] as const) vi.spyOn(console, name).mockReturnValue()
  const auth = { getSession: async () => ({ data: { session: { user: { id: 'me' } } }, error: null }) }
  vi.mocked(needBackendClient).mockResolvedValue({ from: createTable, auth } as never)
})
afterEach(async () => {
  setMirrorAccount(null)
  await wait() // the queue comes to rest
  // Comes last, since `wait` can only advance faked timers.
  vi.useRealTimers()
})

it('reads 120 in three requests, and refuses what is no notification or of somebody else', async () => {
  const ids = Array.from({ length: 120 }, (_, index) => `n${index}`)
  expect(await settled(batchSyncReadStatus(ids, 'me', true))).toEqual({ success: true })
  expect(requests).toEqual(['50 ids', '50 ids', '20 ids'])
  expect(await settled(pushNotificationToCloud(notification, 'you'))).toMatchObject({
    error: 'User ID mismatch',
  })
  // `toRow` throws for this type; the push catches that and answers with its text, but also counts
  // it as a failure.
  expect(await settled(pushNotificationToCloud({ ...notification, type: 'toast' }, 'me'))).toMatchObject({
    success: false,
    error: expect.stringMatching(/^Invalid notification type 'toast'/),
  })
})

it('asks less and less often while the cloud fails', async () => {
  // The breaker outlives a test, and the refused toast above left a failure in it.
  circuitBreaker.failures = 0
  failure = new Error('down')
  const times: number[] = []
  const start = Date.now()
  for (let count = 0; count < 5; count++) {
    void pushNotificationToCloud(notification, 'me').then(() =>
      times.push(Math.round((Date.now() - start) / 1000)),
    )
  }
  await wait()
  // The first three run at 0, 0.2 and 0.4 s. After three failures the fourth waits 0.2 + 2 s and
  // ends at 2.6, the fifth 0.2 + 4 s more and ends at 6.8; rounded, 3 and 7.
  expect(times).toEqual([0, 0, 0, 3, 7])
  failure = null
  // Five failures mean a wait of 8 s, which fits into the minute that `settled` grants.
  await settled(pushNotificationToCloud(notification, 'me'))
  expect(circuitBreaker).toMatchObject({ failures: 0, openedAt: 0 })
})

it('keeps what was read and deleted without a network, and sends it once there is one', async () => {
  let isOnline = true
  setMirrorAccount({ userId: 'me', maySend: () => isOnline })
  const add = (id: string) => center.addNotification({ id, type: 'maintenance', title: id, message: id })
  await Promise.all([add('read'), add('deleted')])
  await wait()
  expect(rows.map(({ local_id, read }) => [local_id, read])).toEqual([
    ['read', false],
    ['deleted', false],
  ])
  isOnline = false
  await center.markAsRead('read')
  await center.deleteNotification('deleted')
  // The cloud still holds both rows as unread; the merge must not let them win over changes that
  // weren't sent yet.
  await center.mergeCloudNotifications(await fetchCloudNotifications('me'))
  expect((await center.getAllNotifications()).map(({ id, read }) => [id, read])).toEqual([['read', true]])

  isOnline = true
  await settled(sendUnsent())
  expect(rows.map(({ local_id, read }) => [local_id, read])).toEqual([['read', true]])
  // Copied before the next line archives the first row, so the copy stays unarchived.
  rows.push({ ...rows[0], local_id: 'other', title: 'From the phone', read: false })
  // These dates lie after the faked clock, which makes the row newer than the change made here.
  Object.assign(rows[0] as Row, { archived: true, archived_at: '2026-03-03', updated_at: '2026-03-03' })
  expect(await center.mergeCloudNotifications(await fetchCloudNotifications('me'))).toBe(1)
  expect((await center.getAllNotifications()).map(({ title }) => title)).toEqual(['From the phone'])
  expect((await center.getArchivedNotifications()).total).toBe(1)
  // Another device has deleted what came from it.
  rows.splice(
    rows.findIndex(({ local_id }) => local_id === 'other'),
    1,
  )
  const before = await center.getAllNotifications()
  // One that the server tells of by itself says nothing of the others.
  const [told] = await fetchCloudNotifications('me')
  await center.mergeCloudNotifications([
    { ...told, id: 'told', title: 'Told', archived: false } as AppNotification,
  ])
  expect((await center.getAllNotifications()).map(({ title }) => title).sort()).toEqual([
    'From the phone',
    'Told',
  ])
  // Given the earlier list, the merge also drops what is in it but gone from the cloud. 'Told'
  // stays, as it came after that list was taken.
  await center.mergeCloudNotifications(await fetchCloudNotifications('me'), before)
  expect((await center.getAllNotifications()).map(({ title }) => title)).toEqual(['Told'])
})

it('takes over how other devices tell, within sensible limits', () => {
  applyRemoteNotificationPrefs({ duration: 0, sound: 'loud', noiseLevel: 5 })
  applyRemoteNotificationPrefs({ duration: 6000, sound: false })
  applyRemoteNotificationPrefs(null)
  const settings = ['duration_ms', 'sound_enabled', 'noise_level'].map((name) =>
    getSetting(`notifications_${name}`, null),
  )
  // 0 is no duration and 'loud' no switch, so neither is stored, while 5 is cut to 2. The second
  // call has no noise level and leaves that 2 alone.
  expect(settings).toEqual([6000, false, 2])
})
