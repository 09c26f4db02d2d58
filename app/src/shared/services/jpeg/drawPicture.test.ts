import { expect, test } from 'vitest'
import { writePicture } from './drawPicture'

test('a picture is written where the canvas of a worker has a "toBlob" that never calls back', async () => {
  const canvas = {
    toBlob: () => {},
    convertToBlob: async ({ type }: ImageEncodeOptions) => new Blob(['picture'], { type }),
  }
  const picture = await writePicture(canvas as unknown as OffscreenCanvas, 'image/png', 1)
  expect(picture?.type).toBe('image/png')
})
