import { beforeEach, expect, it, vi } from 'vitest'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { imageStorageService as images } from './imageStorageService'
import { installFileSource, readPrivateFile } from './privateFiles'

beforeEach(() => vi.stubGlobal('navigator', { storage: inMemoryStorage() }))
const textOf = async (reference: string) => {
  const image = await images.getImageBlob(reference)
  return image && new TextDecoder().decode(image.buffer)
}

it('keeps an image until it is deleted', async () => {
  const reference = await images.saveImage(new Blob(['photo'], { type: 'image/webp' }))
  expect(reference).toMatch(/^\{OPFS\}:images\/[\w-]+\.webp$/)
  expect(await textOf(reference)).toBe('photo')
  expect(await images.getImage(reference)).toBe(await images.getImage(reference))
  await images.deleteImage(reference)
  await images.deleteImage(reference)
  expect([await images.getImage(reference), await textOf(reference)]).toEqual([null, null])
})

it('puts restored images back where records look for them, and nowhere else', async () => {
  const bytes = new TextEncoder().encode('old')
  expect(await images.saveImageFromBuffer('a.png', bytes)).toBe('{OPFS}:a.png')
  await images.saveImageFromBuffer('{OPFS}:photos/b.png', bytes)
  expect([await textOf('{OPFS}:a.png'), await textOf('{OPFS}:photos/b.png')]).toEqual(['old', 'old'])
  expect(await readPrivateFile('images/a.png')).not.toBeNull()
  for (const path of ['../a', 'a//b', './a', '{OPFS}:', 'x/..\\b'])
    await expect(images.saveImageFromBuffer(path, bytes)).rejects.toThrow('Not a path')
})

it('looks elsewhere for a file whose page was closed while it was written', async () => {
  const root = await navigator.storage.getDirectory()
  await root.getFileHandle('a.pdf', { create: true })
  expect(await readPrivateFile('a.pdf')).toBeNull()
  const forget = installFileSource(async () => new Blob(['paper']))
  expect(await (await readPrivateFile('a.pdf'))?.text()).toBe('paper')
  forget()
})

it('stores a file once that two readers fetch: what the first one holds could no longer be read', async () => {
  const find = vi.fn(async () => new Blob(['photo']))
  const forget = installFileSource(find)
  const found = await Promise.all([readPrivateFile('b.webp'), readPrivateFile('b.webp')])
  expect(await Promise.all(found.map((file) => file?.text()))).toEqual(['photo', 'photo'])
  expect(find).toHaveBeenCalledTimes(1)
  forget()
})
