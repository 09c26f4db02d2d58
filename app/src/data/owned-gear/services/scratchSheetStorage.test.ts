/*
 * Checks, with a mocked backend client, that the path, bucket and content type of an upload fit
 * the type of the file, and that the answer is the path the storage returned.
 */
import { expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { scratchSheetStorage } from './scratchSheetStorage'

vi.mock('@/data/backendClient', () => ({ needBackendClient: vi.fn() }))

const send = vi.fn(async (path: string, _file: Blob, _options: { contentType: string }) => ({
  data: { path },
  error: null,
}))
const from = vi.fn(() => ({ upload: send }))
vi.mocked(needBackendClient).mockResolvedValue({ storage: { from } } as never)

// text/html is not among the accepted types, so such a file goes out as log.jpg with image/jpeg.
it.each([
  ['application/pdf', 'ida/log.pdf', 'application/pdf'],
  ['image/heic', 'ida/log.jpg', 'image/jpeg'],
  ['text/html', 'ida/log.jpg', 'image/jpeg'],
])('keeps a scan of the type %s under a type that opens as no page', async (type, path, contentType) => {
  const file = new Blob(['scan'], { type })
  expect(await scratchSheetStorage.uploadScannedSheet(file, 'log', 'ida')).toBe(path)
  expect(from).toHaveBeenLastCalledWith('condition-sheets')
  expect(send).toHaveBeenLastCalledWith(path, file, { contentType, upsert: true })
})
