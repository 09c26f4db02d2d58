import { afterEach, expect, it, vi } from 'vitest'
import { authStorage, sessionKey } from '@/data/auth/authStorage'
import { decompressText } from '@/data/persistence/gzip'
import { createBackendClient, createSeparateClient } from './createBackendClient'

afterEach(() => void vi.unstubAllGlobals())

it('packs long changes for a server that unpacks them, and for no other', async () => {
  const sent: (RequestInit | undefined)[] = []
  const answer = { headers: {} }
  let refusesPacked = false
  vi.stubGlobal('fetch', async (_address: unknown, init?: RequestInit) => {
    sent.push(init)
    const isRefused = refusesPacked && new Headers(init?.headers).has('content-encoding')
    return isRefused ? new Response(null, { status: 403 }) : Response.json([], answer)
  })
  vi.stubGlobal('WebSocket', class {}) // The client looks for one, and opens none.
  const client = createSeparateClient({ backendUrl: 'https://server.test', anonKey: 'key' })
  const ops = Array.from({ length: 50 }, (_, index) => ({ type: 'contacts', entity_id: `contact-${index}` }))
  const send = async (change: object) => {
    await client.rpc('apply_sync_batch', change)
    const { body, headers } = sent.at(-1) ?? {}
    return { body, encoding: new Headers(headers).get('content-encoding') }
  }
  const plain = JSON.stringify({ ops })
  expect(await send({ ops })).toEqual({ body: plain, encoding: null })
  answer.headers = { 'accept-encoding': 'gzip' }
  expect(await send({ ops })).toEqual({ body: plain, encoding: null })
  const { body, encoding } = await send({ ops })
  expect(encoding).toBe('gzip')
  expect((body as Blob).size).toBeLessThan(plain.length / 2)
  expect(await decompressText(body as Blob)).toBe(plain)
  expect(await send({ ops: [] })).toEqual({ body: '{"ops":[]}', encoding: null })

  // A firewall in between lets nothing packed through.
  refusesPacked = true
  const asked = sent.length
  for (let time = 0; time < 2; time++) expect(await send({ ops })).toEqual({ body: plain, encoding: null })
  expect(sent).toHaveLength(asked + 3)
})

it('takes the login page of a hotel for no answer, whatever was asked', async () => {
  const headers = { 'content-type': 'text/html' }
  let status = 200
  const page = () => new Response('<h1>Welcome</h1>', { headers, status })
  vi.stubGlobal('fetch', async () => page())
  vi.stubGlobal('WebSocket', class {})
  const { functions, storage } = createSeparateClient({ backendUrl: 'https://server.test', anonKey: 'key' })
  const papers = storage.from('project-documents')
  expect(await functions.invoke('send-email-notification')).toMatchObject({ data: null, error: {} })
  expect(await papers.download('mia/offer.pdf')).toMatchObject({ data: null, error: {} })
  expect((await papers.download('mia/offer.html')).data?.size).toBe((await page().blob()).size)
  const statusOf = async () => (await papers.upload('mia/offer.pdf', new Blob(['x']))).error?.status
  status = 403 // a firewall
  expect(await statusOf()).toBeUndefined()
  status = 413 // a proxy before the server, which takes no file of this size
  expect(await statusOf()).toBe(413)
})

it('gives up a new token, and a file, that never get an answer: everything else would wait for them', async () => {
  vi.useFakeTimers()
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
    const controller = new AbortController()
    setTimeout(() => controller.abort(new TypeError('No answer')), ms)
    return controller.signal
  })
  vi.stubGlobal('WebSocket', class {})
  vi.stubGlobal(
    'fetch',
    (_address: unknown, { signal }: RequestInit = {}) =>
      new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
  )
  const { auth, storage } = createSeparateClient({ backendUrl: 'https://server.test', anonKey: 'key' })
  const ended: string[] = []
  void auth.signInWithPassword({ email: 'ida@example.org', password: 'x' }).then(() => ended.push('token'))
  const send = (name: string, file: Blob | ArrayBuffer) =>
    void storage
      .from('receipts')
      .upload(name, file)
      .then(() => ended.push(name))
  send('small.pdf', new Blob(['x']))
  send('large.pdf', new Blob(['x'.repeat(1_000_000)]))
  send('in a mail.pdf', new ArrayBuffer(1_100_000))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ended).toEqual(['token', 'small.pdf'])
  await vi.advanceTimersByTimeAsync(200_000)
  expect(ended).toEqual(['token', 'small.pdf', 'large.pdf'])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(ended).toHaveLength(4)
  vi.useRealTimers()
})

it('asks nothing as a stranger while the network gives no new token: the answer would be that the session has ended', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const session = { access_token: 'old', refresh_token: 'r', expires_at: 1, user: { id: 'ida' } }
  await authStorage.setItem(sessionKey, JSON.stringify(session))
  const asked: string[] = []
  vi.stubGlobal('WebSocket', class {})
  vi.stubGlobal('fetch', async (address: unknown) => {
    if (String(address).includes('refresh_token')) throw new TypeError('Failed to fetch')
    asked.push(String(address))
    return Response.json([])
  })
  const client = createBackendClient({ backendUrl: 'https://server.test', anonKey: 'key' })
  const answer = client.rpc('server_time').then(({ error }) => error?.message)
  await vi.advanceTimersByTimeAsync(40_000)
  expect(await answer).toContain('Failed to fetch')
  expect(asked).toEqual([])
  await authStorage.removeItem(sessionKey)
  await client.rpc('check_auth_rate_limit')
  expect(asked).toHaveLength(1)
  vi.useRealTimers()
})
