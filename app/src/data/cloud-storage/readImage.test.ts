/*
 * Checks that one call reads a picture from the device, the backend or another server, and gives
 * nothing when it can't be had. Network, storage and signing are replaced, so the answers depend
 * on the address alone.
 */
import { expect, it, vi } from 'vitest'
import { config } from '@/shared/services/config'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { cloudStorageService, readImage } from '.'

it('reads a picture wherever a record says that it lies', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  vi.spyOn(config, 'backendUrl', 'get').mockReturnValue('https://backend.test')
  vi.spyOn(config, 'backendAnonKey', 'get').mockReturnValue('public key')
  const sign = vi.spyOn(cloudStorageService, 'getSignedUrl').mockResolvedValue('https://backend.test/signed')
  const answers: Record<string, string> = {
    'https://backend.test/signed': 'cloud',
    'https://other.test/a.jpg': 'elsewhere',
  }
  // An address that isn't listed fails as `fetch` does without a network. `readImage` catches that
  // and gives null, which `textOf` turns into undefined.
  const load = vi.fn(async (url: string) =>
    url in answers ? new Response(answers[url]) : Promise.reject(new TypeError('offline')),
  )
  vi.stubGlobal('fetch', load)

  const local = await imageStorageService.saveImage(new Blob(['device'], { type: 'image/webp' }))
  const stored = 'https://backend.test/storage/v1/object/authenticated/gear-pictures/u/1.webp'
  const textOf = async (reference: string) => (await readImage(reference))?.text()
  expect(await textOf(local)).toBe('device')
  // This must stay ahead of the cloud reads, which do call `fetch`.
  expect(load).not.toHaveBeenCalled()
  // With no copy on the device, `readImage` falls back to the signed address, whose answer is
  // 'cloud'.
  expect(await textOf(stored)).toBe('cloud')
  expect(sign).toHaveBeenCalledWith('gear-pictures', 'u/1.webp')
  expect(await textOf('https://other.test/a.jpg')).toBe('elsewhere')
  expect(await textOf('https://other.test/gone.jpg')).toBeUndefined()
  expect(await textOf('{OPFS}:images/gone.webp')).toBeUndefined()
})
