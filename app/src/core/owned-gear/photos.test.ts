/*
 * Checks how photos of owned gear are kept on the device and sent on, with an in-memory file
 * system in place of the browser's. Compression and PDF drawing are replaced, so each test decides
 * which picture fails.
 */
import { storageFactory } from 'opfs-mock'
import { expect, it, vi } from 'vitest'
import { consentMirror } from '@/data/auth'
import { ownedGear } from '@/data/records/ownedGear'
import { isPendingUploadRef } from '@/data/sync'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { addRecord, getRecord } from '../records'
import { keepGearPhotos, sendGearPhotos } from './photos'

// Sending stops at once without a user id, and the second test also needs the granted consent it
// sets for the same user.
vi.mock(import('@/data/auth'), async (original) => ({ ...(await original()), getOwnerUid: () => 'mira' }))

vi.mock(import('@/shared/services/imageProcessor'), async (original) => ({
  ...(await original()),
  compressImageToWebp: async (page: Blob) => {
    if (!page.size) throw new Error('Nothing is on it')
    return page
  },
}))
vi.mock('@/data/scanner/reading/drawPdfPages', () => ({
  // The empty third page fails in compression only after two pages were saved, so those two must
  // be deleted again.
  drawPdfPages: async () => [new Blob(['first']), new Blob(['second']), new Blob()],
}))

it('keeps no page of a receipt that can’t be kept whole', async () => {
  vi.stubGlobal('navigator', { storage: await storageFactory() })
  vi.spyOn(console, 'warn').mockReturnValue()
  const receipt = new Blob(['%PDF'], { type: 'application/pdf' })
  expect(await keepGearPhotos(receipt)).toEqual({ problem: 'unreadable' })
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('images')
  const left: string[] = []
  for await (const name of folder.keys()) left.push(name)
  expect(left).toEqual([])
})

it('sends no photo that is too large for the cloud, and those after it all the same', async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  vi.spyOn(console, 'warn').mockReturnValue()
  consentMirror.set({ uid: 'mira', status: 'granted' })
  const add = async (label: string, bytes: number) => {
    const photo = await imageStorageService.saveImage(
      new Blob([new Uint8Array(bytes)], { type: 'image/webp' }),
    )
    return addRecord(ownedGear, { label, photo_url: photo }).id
  }
  // The camera is one byte above 10 MiB and comes first: its refusal must not end the loop before
  // the lens gets its turn.
  const ids = [await add('Camera', 10 * 1024 * 1024 + 1), await add('Lens', 10)]
  await sendGearPhotos()
  expect(ids.map((id) => isPendingUploadRef(getRecord(ownedGear, id)?.photo_url ?? ''))).toEqual([
    false,
    true,
  ])
})
