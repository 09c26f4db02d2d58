/*
 * Runs one test server for the whole file and checks how rows of copied cards behave on it when
 * they are written, watched live and read back. The tests that need the server sign up accounts of
 * their own, so the id "one" can occur in two of them. Expected results rest on updatedAt, which
 * is set by the minute: the later minute decides the status, whereas the card id follows a rule of
 * its own. The last test maps session rows without the server.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { mapSessionRow, offloadRowOf } from '@/data/data-management'
import { subscribeOffloadsRealtime } from '@/data/data-management/services/offloadRealtimeSubscription'
import { readAllRows, writeRows } from '@/data/data-management/services/transferRows'
import type { Offload } from '@/data/records/offloads'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

const consent = { consent_type: 'cloud_sync', privacy_policy_version: '1', consent_text_hash: 'x' }
/**
 * Months count from zero here, so 1 is February: at(5) gives 2026-02-18T18:05:00.000Z.
 */
const at = (minute: number) => new Date(Date.UTC(2026, 1, 18, 18, minute)).toISOString()
const copy = (id: string, minute: number, fields: Partial<Offload> = {}): Offload => ({
  id,
  transferSessionId: 'day (13)',
  kind: 'camera',
  cameraLetter: 'A',
  cardLabel: 'A001',
  reelNumber: 1,
  sourcePath: null,
  destinationPaths: ['Shuttle/A001'],
  status: 'copying',
  bytesCopied: 1,
  totalBytes: 2,
  sdrManifestId: null,
  startedAt: at(0),
  completedAt: null,
  verificationIssues: [],
  deletedAt: null,
  createdAt: at(0),
  updatedAt: at(minute),
  ...fields,
})

async function signUp(email: string) {
  const { device, user } = await server.signUp(email)
  await device.functions.invoke('record-consent', { body: { ...consent, consent_locale: 'en' } })
  const read = async () => {
    const found: Offload[] = []
    // The rows are handed on unmapped, so the tests find column names such as card_id in them.
    // Rows may come in several portions, which all go into the same array.
    await readAllRows(
      device,
      'offloads',
      (rows) => rows,
      (rows) => found.push(...(rows as never[])),
    )
    return found
  }
  return { device, user, read }
}

test('another device watches a copy, and the later edit stands', async () => {
  const laptop = await signUp('ada@example.org')
  const seen: Offload[] = []
  await laptop.device.realtime.setAuth()
  // Written before the subscription starts, so the first wait shows that rows already stored are
  // delivered too.
  await writeRows(laptop.device, 'offloads', [offloadRowOf(copy('before', 1))])
  const stop = subscribeOffloadsRealtime({
    backendClient: laptop.device,
    transferSessionIds: ['day (13)'],
    applyRemoteOffload: (offload) => seen.push(offload),
  })
  await vi.waitFor(() => expect(seen).toEqual([copy('before', 1)]), 10_000)
  const done = copy('one', 5, { status: 'completed', completedAt: at(5) })
  await writeRows(laptop.device, 'offloads', [offloadRowOf(done)])
  // Belongs to a session that is not in the subscribed list, so it must not turn up in what was
  // seen.
  await writeRows(laptop.device, 'offloads', [
    offloadRowOf(copy('other', 5, { transferSessionId: 'day 12' })),
  ])
  await vi.waitFor(() => expect(seen).toEqual([copy('before', 1), done]), 10_000)
  // Minute 3 is older than the stored minute 5, and its status is "copying". The write goes
  // through without an error, but the row stays completed.
  await writeRows(laptop.device, 'offloads', [offloadRowOf(copy('one', 3))])
  expect((await laptop.read()).find(({ id }) => id === 'one')?.status).toBe('completed')
  stop()

  const stranger = await signUp('eve@example.org')
  expect(await stranger.read()).toEqual([])
})

test('a copy stays with the card that was found for it first, whoever writes it afterwards', async () => {
  const { device, read } = await signUp('lea@example.org')
  const write = (minute: number, fields: Partial<Offload>) =>
    writeRows(device, 'offloads', [offloadRowOf(copy('one', minute, fields))])
  await write(5, { status: 'completed' })
  // Older than the stored minute 5, yet its card is taken, because the row had none. The write at
  // minute 6 is newer and changes the status, but cannot replace that card.
  await write(1, { cardId: 'first' })
  await write(6, { cardId: 'second', status: 'verification-issue' })
  // Takes the column out of the row altogether, which differs from sending null. Such a row at
  // minute 7 updates the status and leaves the card as it is.
  const { card_id: _, ...older } = offloadRowOf(copy('one', 7, { status: 'failed' }))
  expect(await read()).toMatchObject([{ card_id: 'first', status: 'verification-issue' }])
  await writeRows(device, 'offloads', [older])
  expect(await read()).toMatchObject([{ card_id: 'first', status: 'failed' }])
})

test('all copies are read, however few the server answers at once', async () => {
  const { device, read } = await signUp('many@example.org')
  const rows = Array.from({ length: 2300 }, (_, index) => offloadRowOf(copy(`card-${index}`, 1)))
  await writeRows(device, 'offloads', rows)
  // Counts distinct ids, so a row skipped between two portions would make it fewer than 2300.
  expect(new Set((await read()).map(({ id }) => id)).size).toBe(2300)
})

test('a session comes back as it was written', () => {
  const drives = [{ id: 'd', handleId: 'h', label: 'Shuttle', isPrimary: true }]
  expect(mapSessionRow({ id: 's', shooting_day_id: 'day', label: 'Night', drives })).toMatchObject({
    id: 's',
    shootingDayId: 'day',
    label: 'Night',
    drives,
    deletedAt: null,
  })
  expect(mapSessionRow({ id: 's', drives: [] })).toBeNull()
})
