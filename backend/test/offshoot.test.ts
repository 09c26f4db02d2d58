import { spawn } from 'node:child_process'
import { appendFile, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import {
  issueWebhookToken,
  listWebhookTokens,
  revokeWebhookToken,
  testWebhookConnection,
} from '@/features/data-management/outside/webhookTokenService'
import { writeSourceLabel } from '../../common/sourceLabel'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
let home: string
beforeAll(async () => {
  server = await startTestServer()
  home = await mkdtemp(join(tmpdir(), 'offshoot-'))
})
afterAll(async () => {
  await server.stop()
  await rm(home, { recursive: true })
})

const webhook = () => `${server.address}/functions/v1/offshoot-webhook`
const labelOf = (sessionId: string, cardLabel = 'A032') =>
  writeSourceLabel({ cardLabel, kind: 'camera', sessionId })

/** Somebody with a session of copied cards, and a key. */
async function prepare(email: string) {
  const { device, user } = await server.signUp(email)
  await server.allowSync(user.id)
  const sessionId = `session-${user.id}`
  const addSession = (id = sessionId) =>
    device.from('transfer_sessions').insert({ id, label: 'Night' }).throwOnError()
  const key = await issueWebhookToken({
    backendClient: device,
    userId: user.id,
    label: `  ${'x'.repeat(300)}`,
  })
  const copies = async () =>
    (await device.from('offloads').select().order('created_at').throwOnError()).data ?? []
  return { device, user, sessionId, addSession, key, copies }
}

const post = (token: string, events: unknown, body = JSON.stringify({ events })) =>
  fetch(webhook(), { method: 'POST', headers: { authorization: `Bearer ${token}` }, body })

test('a key is shown once, works until it is revoked, and only its hash is kept', async () => {
  const { device, user, key } = await prepare('ada@example.org')
  expect(key.label).toBe('x'.repeat(100))
  expect(key.plaintext).toMatch(/^[\w-]{43}$/)
  const stored = await server.sql('select * from user_api_keys')
  expect(JSON.stringify(stored)).not.toContain(key.plaintext)
  const tryIt = (token: string) => testWebhookConnection({ webhookUrl: webhook(), token })
  expect(await tryIt(key.plaintext)).toEqual({ ok: true, status: 200 })
  expect(await tryIt(`${key.plaintext.slice(0, -1)}!`)).toMatchObject({ status: 401, reason: 'rejected' })
  expect(await tryIt(`${key.tokenPrefix}${'a'.repeat(35)}`)).toMatchObject({ status: 401 })
  expect(await server.sql('select * from offshoot_events')).toEqual([])

  await server.sql('update user_consents set withdrawn_at = now() where uid = $1', [user.id])
  expect(await tryIt(key.plaintext)).toMatchObject({ status: 403 })

  const revoke = () => revokeWebhookToken({ backendClient: device, id: key.id })
  expect(await revoke()).toEqual({ id: key.id, revokedAt: expect.any(String) })
  expect(await revoke()).toEqual({ id: key.id, alreadyRevoked: true, revokedAt: null })
  expect(await tryIt(key.plaintext)).toEqual({ ok: false, status: 401, reason: 'rejected' })
  expect(await listWebhookTokens({ backendClient: device, userId: user.id })).toHaveLength(1)
})

test('events become the copy of their card, each once, and nothing after a fault makes it good', async () => {
  const { sessionId, addSession, key, copies } = await prepare('ben@example.org')
  const event = (minute: number, type: string, data: object = {}, session = sessionId) => ({
    id: `event-${type}-${minute}`,
    type,
    data,
    session_label: labelOf(session),
    occurred_at: new Date(Date.UTC(2026, 1, 18, 18, minute)).toISOString(),
  })
  // The laptop's session may reach the server after the first events.
  const first = [
    event(2, 'transfer_progress', { bytesCopied: 5, totalBytes: 9 }),
    event(1, 'transfer_started'),
  ]
  expect(await (await post(key.plaintext, first)).json()).toEqual({ received: 2, kept: 2 })
  expect(await copies()).toEqual([])
  await addSession()
  expect(await copies()).toMatchObject([
    {
      card_label: 'A032',
      camera_letter: 'A',
      reel_number: 32,
      status: 'copying',
      bytes_copied: 5,
      total_bytes: 9,
    },
  ])
  expect(await (await post(key.plaintext, first)).json()).toEqual({ received: 2, kept: 0 })

  const destinations = ['/Volumes/Shuttle/A032', '/Volumes/Archive/A032']
  await post(key.plaintext, [{ ...event(3, 'transfer_completed', { destinations }), id: undefined }])
  expect(await copies()).toMatchObject([{ status: 'completed', destination_paths: destinations }])
  await post(key.plaintext, [
    event(4, 'transfer_started'),
    event(5, 'checksum_mismatch', { path: 'C017.mxf', message: 'Other bytes' }),
    event(6, 'transfer_progress'),
    event(7, 'transfer_completed'),
  ])
  expect(await copies()).toMatchObject([
    { status: 'completed' },
    { status: 'verification-issue', verification_issues: [{ kind: 'Other bytes', path: 'C017.mxf' }] },
  ])

  const other = await prepare('eve@example.org')
  await other.addSession()
  await post(other.key.plaintext, [event(8, 'transfer_started')])
  expect(await copies()).toHaveLength(2)
  expect(await other.copies()).toEqual([])
})

test.each([
  ['from its start', 'lou', [['transfer_started', undefined]]],
  ['once one of its files was', 'lea', []],
])('a copy that is told drive by drive, %s, is on all of its drives', async (_case, name, begin) => {
  const { sessionId, addSession, key, copies } = await prepare(`${name}@example.org`)
  await addSession()
  const told = [
    ...begin,
    ['file_copied', '/Volumes/Shuttle/A032/C001.mxf'],
    ['destination_completed', '/Volumes/Shuttle/A032'],
    ['destination_completed', '/Volumes/Archive/A032'],
    ['transfer_completed', '/Volumes/Shuttle/A032'],
    ['transfer_completed', '/Volumes/Third/A032'],
  ]
  const events = told.map(([type, destination], minute) => ({
    id: `${name}-drive-by-drive-${minute}`,
    type,
    data: { destination },
    session_label: labelOf(sessionId),
    occurred_at: new Date(Date.UTC(2026, 1, 18, 18, minute)).toISOString(),
  }))
  await post(key.plaintext, events)
  expect(await copies()).toMatchObject([
    {
      status: 'completed',
      destination_paths: ['/Volumes/Shuttle/A032', '/Volumes/Archive/A032', '/Volumes/Third/A032'],
    },
  ])
})

test('what is too much, or no list of events, is refused', async () => {
  const { key } = await prepare('max@example.org')
  const statusOf = async (events: unknown, body?: string) => (await post(key.plaintext, events, body)).status
  expect(await statusOf(Array(51).fill({ type: 'x' }))).toBe(413)
  expect(await statusOf([{ type: 'x'.repeat(66_000) }])).toBe(413)
  expect(await statusOf(null, '{"events":')).toBe(400)
  expect(await statusOf([null, 7, {}, { type: 'x', session_label: 'A001' }])).toBe(200)
  const odd = {
    type: 'failed \0',
    session_label: labelOf('12345678'),
    data: { message: `${'x'.repeat(999)}🎬` },
  }
  expect(await (await post(key.plaintext, [odd])).json()).toEqual({ received: 1, kept: 1 })
})

/** Runs the script as Offshoot does: anew for each event. */
async function startScript(name: string, address: string, token: string) {
  const template = await readFile(
    join(import.meta.dirname, '../../app/src/features/data-management/outside/notifier.py'),
    'utf8',
  )
  const script = join(home, `${name}.py`)
  const text = template.replace('{{address}}', address).replace('{{key}}', token)
  await writeFile(script, text.replace('RETRY_SECONDS = (2, 5, 10)', 'RETRY_SECONDS = (0.1,)'))
  return (event: object) =>
    new Promise<number | null>((resolve) => {
      const env = { ...process.env, HOME: home, USERPROFILE: home }
      spawn('python3', [script, JSON.stringify(event)], { env, stdio: 'ignore' }).on('close', resolve)
    })
}

test('the notifier script loses no event: of 500, without a network, and with a revoked key', async () => {
  const { device, user, sessionId, addSession, key, copies } = await prepare('kim@example.org')
  await addSession()
  const source = { name: labelOf(sessionId, 'B001') }
  const kept = async () =>
    (await server.sql<{ type: string }>('select type from offshoot_events where user_id = $1', [user.id]))
      .length
  const offline = await startScript('offline', 'http://127.0.0.1:9/', key.plaintext)
  expect(await offline({ event: 'transfer_started', source })).toBe(2)
  expect(await kept()).toBe(0)

  // A day without a network.
  const waiting = join(home, '.kelvora', `offshoot-${key.tokenPrefix}.jsonl`)
  const [line = ''] = (await readFile(waiting, 'utf8')).split('\n').filter(Boolean)
  const more = Array.from({ length: 488 }, (_, index) => {
    return JSON.stringify({ ...JSON.parse(line), id: `progress-${index}`, type: 'transfer_progress' })
  })
  await appendFile(waiting, `${more.join('\n')}\n{"id":"half a li`)

  const online = await startScript('online', webhook(), key.plaintext)
  await Promise.all(Array.from({ length: 10 }, () => online({ event: 'transfer_progress', source })))
  expect(await online({ event: 'transfer_completed', source })).toBe(0)
  expect(await kept()).toBe(500)
  expect(await copies()).toMatchObject([{ card_label: 'B001', status: 'completed' }])
  const told = async () => (await device.from('user_notifications').select('title, metadata')).data
  const route = `/data-management/history/${sessionId}`
  await vi.waitFor(
    async () => expect(await told()).toMatchObject([{ title: 'B001 is copied', metadata: { route } }]),
    10_000,
  )

  await revokeWebhookToken({ backendClient: device, id: key.id })
  expect(await online({ event: 'transfer_started', source })).toBe(1)
  expect(await kept()).toBe(500)
})
