import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { findModule } from './documentTexts'

/** As much of the browser's caches as the viewer uses. */
function createCaches() {
  const copies = new Map<string, string>()
  const found = (address: string, { ignoreSearch = false } = {}) =>
    [...copies.keys()].find((key) => key === address || (ignoreSearch && key.startsWith(`${address}?`)))
  const answer = (key: string | undefined) => (key ? new Response(copies.get(key)) : undefined)
  const cache = {
    match: async (address: string, options?: object) => answer(found(address, options)),
    put: async (address: string, response: Response) => void copies.set(address, await response.text()),
    keys: async () => [...copies.keys()].map((key) => ({ url: `https://kelvora.example${key}` })),
    delete: async ({ url }: { url: string }) => copies.delete(url.replace('https://kelvora.example', '')),
  }
  return { copies, caches: { open: async () => cache } }
}

const { copies, caches } = createCaches()
const fetchMock = vi.fn()
beforeEach(() => {
  vi.stubGlobal('caches', caches)
  vi.stubGlobal('fetch', fetchMock)
})
afterEach(() => vi.unstubAllGlobals())
const load = () => findModule('features/quotes/design.md')?.()
const fromServer = (text: string, type = 'text/markdown') =>
  fetchMock.mockResolvedValueOnce(new Response(text, { headers: { 'content-type': type } }))

test('a feature document is fetched when opened, and then stays on the device', async () => {
  copies.set('/data/documents/features/quotes/design.md?build=older', 'older')
  fetchMock.mockRejectedValueOnce(new TypeError('offline'))
  expect(await load()).toBe('older')
  fromServer('<html>', 'text/html') // Some servers answer everything with the application.
  expect(await load()).toBe('older')
  fromServer('newer')
  expect(await load()).toBe('newer')
  expect([...copies.values()]).toEqual(['newer'])
  expect(await load()).toBe('newer')
  expect(fetchMock).toHaveBeenCalledTimes(3)
})
