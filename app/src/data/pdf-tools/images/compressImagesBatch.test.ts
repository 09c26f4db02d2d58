/*
 * Tests how the batch gathers results, names, sums and progress, with compressImage replaced so
 * that no picture is really drawn.
 */
import { unzipSync } from 'fflate'
import { beforeEach, expect, it, vi } from 'vitest'
import { compressImage } from './compressImage'
import { compressImagesBatch } from './compressImagesBatch'

vi.mock('./compressImage')
const options = { level: 'medium', format: 'keep', longestSide: 0 }
const photo = (name: string) => new File(['1234567890'], name)

// Each picture shrinks from 10 bytes to 4 under the same name, and “bad.jpg” fails. The one report
// at 50 percent makes the batch's arithmetic visible.
beforeEach(() => {
  vi.mocked(compressImage).mockImplementation(async (file, _, progress) => {
    progress(50, 'Half')
    if (file.name === 'bad.jpg') return { success: false, error: 'Damaged' }
    const metadata = { originalSize: file.size, compressedSize: 4 }
    return { success: true, blob: new Blob([file.name.slice(0, 4)]), filename: 'photo.jpg', metadata }
  })
})

it('packs several pictures, also two of the same name', async () => {
  const progress = vi.fn()
  const files = ['one.jpg', 'two.jpg', 'three.jpg', 'four.jpg'].map(photo)
  const result = await compressImagesBatch(files, options, progress)
  if (!result.success) throw new Error(result.error)
  // Four files of 10 bytes make 40 and four of 4 make 16, so 24 of 40, or 60 percent, are saved.
  expect(result).toMatchObject({
    filename: 'compressed_images.zip',
    metadata: { originalSize: 40, compressedSize: 16, compressionRatio: '60.0%', fileCount: 4 },
  })
  const names = Object.keys(unzipSync(new Uint8Array(await result.blob.arrayBuffer())))
  expect(names).toEqual(['photo.jpg', 'photo (2).jpg', 'photo (3).jpg', 'photo (4).jpg'])
  // The second of four files at half: (1/4 + 0.5/4) * 90 = 33.75, rounded to 34.
  expect(progress).toHaveBeenCalledWith(34, 'File 2/4: Half')
})

it('answers a single picture as it is, and ends at the first that fails', async () => {
  expect(await compressImagesBatch([photo('a.jpg')], options)).toMatchObject({ filename: 'photo.jpg' })
  expect(await compressImagesBatch([], options)).toEqual({ success: false, error: 'No files provided.' })
  const files = ['a.jpg', 'bad.jpg', 'c.jpg'].map(photo)
  expect(await compressImagesBatch(files, options)).toMatchObject({
    success: false,
    error: 'Failed on "bad.jpg": Damaged',
  })
  // The cancel is set beforehand, so the batch stops before it reaches “bad.jpg” and its error.
  expect(await compressImagesBatch(files, options, undefined, { current: true })).toEqual({
    success: false,
    error: 'Cancelled.',
  })
})
