import { afterEach, expect, it, vi } from 'vitest'
import { decompressText } from '@/data/persistence/gzip'
import { createSeparateClient } from './createBackendClient'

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
  const page = () => new Response('<h1>Welcome</h1>', { headers: { 'content-type': 'text/html' } })
  vi.stubGlobal('fetch', async () => page())
  vi.stubGlobal('WebSocket', class {})
  const { functions, storage } = createSeparateClient({ backendUrl: 'https://server.test', anonKey: 'key' })
  const papers = storage.from('project-documents')
  expect(await functions.invoke('send-email-notification')).toMatchObject({ data: null, error: {} })
  expect(await papers.download('mia/offer.pdf')).toMatchObject({ data: null, error: {} })
  expect((await papers.download('mia/offer.html')).data?.size).toBe((await page().blob()).size)
})
