import { convertInWorkers } from './jpeg/convertInWorkers'
import { drawPicture, encodeJpeg, type JpegLimits, pictureToJpeg, writePicture } from './jpeg/drawPicture'

interface ImageLimits {
  maxBytes?: number
  /** The length of the longer side in pixels. */
  maxEdge?: number
}

const qualities = [0.85, 0.7, 0.55, 0.4]
const smallestEdge = 64

/**
 * Makes a photo small enough to keep and to send, also one that a phone wrote as HEIC. Throws on what is no image.
 * Browsers that cannot write WebP give a JPEG.
 */
export async function compressImageToWebp(
  image: Blob,
  { maxBytes = 500_000, maxEdge = 1920 }: ImageLimits = {},
): Promise<Blob> {
  const picture = await readPicture(image)
  try {
    const longest = Math.max(picture.width, picture.height)
    let edge = Math.min(longest, maxEdge)
    for (;;) {
      const canvas = drawPicture(picture, edge / longest)
      let smallest: Blob | undefined
      for (const quality of qualities) {
        smallest = await encode(canvas, quality)
        if (smallest.size <= maxBytes) return smallest
      }
      if (smallest && edge <= smallestEdge) return smallest
      edge = Math.max(smallestEdge, edge * 0.75)
    }
  } finally {
    picture.close()
  }
}

/** A JPEG for PDFs and for files that leave the application: few programs there read WebP. */
export const convertToJpeg = (image: Blob, longEdge = 1920): Promise<Blob> => toJpeg(image, { longEdge })

/** A photo of a paper, small enough to keep thousands, and still to be read, however long a receipt is. */
export const shrinkPaper = (image: Blob): Promise<Blob> =>
  toJpeg(image, { shortEdge: 1024, maxBytes: 500_000 })

const toJpeg = async (image: Blob, limits: JpegLimits): Promise<Blob> =>
  (await convertInWorkers(image, limits)) ?? pictureToJpeg(await readPicture(image), limits)

async function readPicture(image: Blob): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(image)
  } catch (error) {
    const { isHeic, readHeic } = await import('./heic/readHeic')
    if (!(await isHeic(image))) throw error
    return readHeic(image)
  }
}

async function encode(canvas: ReturnType<typeof drawPicture>, quality: number): Promise<Blob> {
  const webp = await writePicture(canvas, 'image/webp', quality)
  if (webp?.type === 'image/webp') return webp
  return encodeJpeg(canvas, quality) // Where WebP is unknown the answer was a PNG of any size.
}
