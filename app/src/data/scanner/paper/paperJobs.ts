/*
 * Does the pixel work on pictures of paper: finding the sheet, straightening it, filtering a page
 * and preparing one for text recognition. Each job first awaits the one library promise given to
 * the factory, so the library is loaded once and a failed load rejects them all. Pixels go from a
 * canvas into matrices and back, and are copied out before `withMats` releases those matrices.
 * Corners are searched in a small copy and scaled back, while straightening reads from the picture
 * at up to its full size.
 */
import { applyClahe } from './applyClahe'
import {
  type Adjustment,
  adjustBrightnessContrast,
  type Canvas,
  contextOf,
  createCanvas,
  encodeCanvas,
  imageSourceToCanvas,
  upscaleSmallImage,
} from './canvasTools'
import { type Cv, detectPaperQuad } from './detectPaperQuad'
import { type Point, type Quad, sizeOf } from './quad'
import { applyScanFilter, evenOut, type ScanFilter } from './scanFilter'
import { withMats } from './withMats'

/** Corners are found in a small copy: 480 pixels take a few milliseconds. */
const searchEdge = 480
const leastEdge = 16
/** The most pixels on the shorter side of a straightened sheet. More makes letters no clearer. */
const mostShortEdge = 1600

/**
 * Gives null where no canvas or context is to be had; the callers pass that on as "no result"
 * instead of throwing.
 */
const drawScaled = (picture: ImageBitmap, scale: number): Canvas | null => {
  const canvas = createCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
  const context = canvas && contextOf(canvas)
  if (!context) return null
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas
}

const pixelsOf = (canvas: Canvas) => contextOf(canvas)?.getImageData(0, 0, canvas.width, canvas.height)

const inPixels = (corners: Quad, { width, height }: ImageBitmap) =>
  corners.map(({ x, y }) => ({ x: x * width, y: y * height })) as Quad

/** The corners of the sheet in this picture, in its own pixels. */
function findCorners(cv: Cv, picture: ImageBitmap): Quad | null {
  // Small pictures aren't enlarged. One of 4000 by 3000 is searched at 0.12, as 480 by 360, and a
  // corner found there at (60, 36) is returned as (500, 300).
  const scale = Math.min(1, searchEdge / Math.max(picture.width, picture.height))
  const canvas = drawScaled(picture, scale)
  const pixels = canvas && pixelsOf(canvas)
  if (!pixels) return null
  const quad = withMats((keep) => detectPaperQuad(cv, keep(cv.matFromImageData(pixels))))
  return quad && (quad.map(({ x, y }) => ({ x: x / scale, y: y / scale })) as Quad)
}

function warp(cv: Cv, canvas: Canvas, quad: Quad): Canvas | null {
  const pixels = pixelsOf(canvas)
  const size = sizeOf(quad)
  const width = Math.round(size.width)
  const height = Math.round(size.height)
  const result = createCanvas(width, height)
  if (!pixels || !result) return null
  const flat = (points: Point[]) => points.flatMap(({ x, y }) => [x, y])
  // These follow the order of a `Quad`: upper left, upper right, lower right, lower left. Each
  // corner is paired with the one at the same index, so another order would turn or mirror the
  // sheet.
  const straight = [0, 0, width, 0, width, height, 0, height]
  const warped = withMats((keep) => {
    const image = keep(cv.matFromImageData(pixels))
    const from = keep(cv.matFromArray(4, 1, cv.CV_32FC2, flat(quad)))
    const to = keep(cv.matFromArray(4, 1, cv.CV_32FC2, straight))
    const target = keep(new cv.Mat())
    cv.warpPerspective(image, target, keep(cv.getPerspectiveTransform(from, to)), new cv.Size(width, height))
    // `target.data` is a view of the library's own memory, which is released when this callback
    // ends; the new array is a copy that outlives it.
    return new ImageData(new Uint8ClampedArray(target.data), width, height)
  })
  contextOf(result)?.putImageData(warped, 0, 0)
  return result
}

/** What the worker for pictures of paper does. Pictures that arrive are closed. */
export const createPaperJobs = (library: Promise<Cv>) => ({
  async start(): Promise<void> {
    await library
  },

  async findPaper(picture: ImageBitmap): Promise<Quad | null> {
    try {
      return findCorners(await library, picture)
    } finally {
      // Runs after a failed search or library load too, so the memory of the bitmap isn't held
      // until garbage collection.
      picture.close()
    }
  },

  /** The sheet alone, seen from above. Null when there is none, or nothing of use. */
  async straighten(photo: Blob, type: string, quality: number, corners?: Quad): Promise<Blob | null> {
    const cv = await library
    const picture = await createImageBitmap(photo)
    try {
      // Known corners skip the search, and come as shares, so they fit the photo at whatever size
      // it has.
      const quad = corners ? inPixels(corners, picture) : findCorners(cv, picture)
      if (!quad) return null
      const { width, height } = sizeOf(quad)
      if (Math.min(width, height) < leastEdge) return null
      // The shorter side of the sheet counts, not that of the photo: a sheet of 2400 by 3400
      // pixels gets a scale of 2/3 and comes out as 1600 by 2267. The corners must be scaled by
      // the same factor as the picture they are cut from.
      const scale = Math.min(1, mostShortEdge / Math.min(width, height))
      const canvas = drawScaled(picture, scale)
      const sheet =
        canvas && warp(cv, canvas, quad.map(({ x, y }) => ({ x: x * scale, y: y * scale })) as Quad)
      return sheet && (await encodeCanvas(sheet, type, quality))
    } finally {
      picture.close()
    }
  },

  /** A page as a scanner would give it. */
  async filterScan(page: Blob, filter: ScanFilter, adjustment: Adjustment): Promise<Blob | null> {
    const cv = await library
    const canvas = await imageSourceToCanvas(page)
    const pixels = canvas && pixelsOf(canvas)
    if (!pixels) return null
    withMats((keep) => {
      const image = keep(cv.matFromImageData(pixels))
      applyScanFilter(cv, image, filter)
      // The filter leaves an RGBA picture of the same size, so its bytes fit exactly into the
      // pixels read above.
      pixels.data.set(image.data)
    })
    // The filtered pixels must be on the canvas before brightness and contrast are adjusted, as
    // that step reads them from there.
    contextOf(canvas)?.putImageData(pixels, 0, 0)
    return encodeCanvas(adjustBrightnessContrast(canvas, adjustment), 'image/jpeg', 0.92)
  },

  /** A picture in which print stands out, in the plain format that the recognition reads fastest. */
  async prepareForReading(photo: Blob): Promise<Uint8Array<ArrayBuffer> | null> {
    const cv = await library
    const original = await imageSourceToCanvas(photo)
    if (!original) return null
    const canvas = applyClahe(cv, upscaleSmallImage(original))
    const pixels = pixelsOf(canvas)
    if (!pixels) return null
    return withMats((keep) => {
      const grey = keep(cv.matFromImageData(pixels))
      cv.cvtColor(grey, grey, cv.COLOR_RGBA2GRAY)
      evenOut(cv, grey)
      // A binary PGM: a short text header, then one byte of grey for each pixel, row by row. For
      // 1400 by 2000 the header takes 17 bytes and the file 2800017.
      const head = new TextEncoder().encode(`P5\n${canvas.width} ${canvas.height}\n255\n`)
      const file = new Uint8Array(head.length + grey.data.length)
      file.set(head)
      file.set(grey.data, head.length)
      return file
    })
  },
})
/**
 * Taken from the factory, so a changed job shows up as a type error where the page calls it.
 */
export type PaperJobs = ReturnType<typeof createPaperJobs>
