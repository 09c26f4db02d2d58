import { afterAll, beforeAll, expect, test } from 'vitest'
import { fetchPublic, isPublicAddress } from '../src/functions/fetchPublic'
import { readPageHead } from '../src/functions/readPageHead'
import { startTestServer } from './startTestServer'

test.each([
  ['93.184.216.34', true],
  ['2606:2800:220:1:248:1893:25c8:1946', true],
  ['127.0.0.1', false],
  ['10.1.2.3', false],
  ['169.254.169.254', false],
  ['172.20.0.1', false],
  ['::1', false],
  ['::ffff:10.0.0.1', false],
  ['fd00::1', false],
  ['2002:0a00:0001::', false],
  ['localhost', false],
])('%s is public: %s', (address, expected) => expect(isPublicAddress(address)).toBe(expected))

test.each([
  'http://example.org/',
  'https://127.0.0.1/',
  'https://[::1]/',
  'https://localhost/',
  'https://2130706433/',
  'https://user:secret@example.org/',
  'https://example.org:8443/',
  'file:///etc/passwd',
])('%s is never asked', async (address) => {
  await expect(fetchPublic(address, { type: '', maxBytes: 10, patience: 2000 })).rejects.toThrow(
    /only https|public address/,
  )
})

test('a page tells its title and picture', () => {
  expect(
    readPageHead(
      `<title>Old</title><meta content="A &amp; B" property='og:title'><meta name=twitter:image content="/a.png">`,
    ),
  ).toEqual({ title: 'A & B', image: '/a.png' })
  expect(readPageHead('<title>\n Tide </title>')).toEqual({ title: 'Tide', image: '' })
})

test('a page of tags that never end holds up nobody', () => {
  const start = performance.now()
  readPageHead('<title'.repeat(85_000) + '<meta'.repeat(1000))
  expect(performance.now() - start).toBeLessThan(2000)
})

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

test('strangers get no preview', async () => {
  const address = `${server.address}/functions/v1/link-preview?provider=noembed&url=https://example.org`
  expect((await fetch(address)).status).toBe(401)
})
