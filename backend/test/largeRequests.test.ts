import { request } from 'node:http'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { limits } from '../src/limits'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

const aMoment = () => new Promise((resolve) => setTimeout(resolve, 100))

test.each([
  ['files', limits.largeFiles.atOnce, 'storage/v1/object/profile-pictures', 'image/png', 'GIF8'],
  [
    'signatures of strangers',
    limits.strangersRequests.atOnce,
    'functions/v1/accept-quote',
    'application/json',
    '{}',
  ],
])(
  'of large %s a few are taken at once, and small ones wait for none of them',
  async (what, atOnce, path, type, start) => {
    const isFile = what === 'files'
    const { user, session } = isFile ? await server.signUp('large@example.org') : {}
    const content = Buffer.concat([Buffer.from(start), Buffer.alloc(limits.smallFile, ' ')])
    const heads = {
      'content-type': type,
      ...(isFile && { authorization: `Bearer ${session?.access_token}` }),
    }
    const answered: string[] = []
    const send = (name: string, { length }: Buffer) => {
      const address = `${server.address}/${path}${isFile ? `/${user?.id}/${name}` : ''}`
      const sent = request(address, { method: 'POST', headers: { ...heads, 'content-length': length } })
      sent.on('response', () => answered.push(name))
      return sent
    }
    const slow = Array.from({ length: atOnce }, (_, place) => send(`slow ${place}`, content))
    for (const sent of slow) sent.write(content.subarray(0, 1000))
    await aMoment()
    send('large', content).end(content)
    await aMoment()
    send('small', Buffer.from(start)).end(start)
    await vi.waitFor(() => expect(answered).toEqual(['small']), 10_000)
    for (const sent of slow) sent.end(content.subarray(1000))
    await vi.waitFor(() => expect(answered).toHaveLength(atOnce + 2), 10_000)
  },
)
