/** Draws a picture on a surface of its own, on the page or in a worker. */
export function drawPicture(picture: ImageBitmap, scale: number): HTMLCanvasElement | OffscreenCanvas {
  const width = Math.max(1, Math.round(picture.width * scale))
  const height = Math.max(1, Math.round(picture.height * scale))
  const canvas =
    typeof document === 'undefined'
      ? new OffscreenCanvas(width, height)
      : Object.assign(document.createElement('canvas'), { width, height })
  const context = contextOf(canvas)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, width, height)
  return canvas
}

function contextOf(canvas: HTMLCanvasElement | OffscreenCanvas) {
  const context = canvas.getContext('2d') as
    | CanvasRenderingContext2D
    | OffscreenCanvasRenderingContext2D
    | null
  if (!context) throw new Error('This browser offers no drawing surface')
  return context
}

export async function encodeJpeg(canvas: HTMLCanvasElement | OffscreenCanvas, quality = 0.85): Promise<Blob> {
  const context = contextOf(canvas) // JPEG has no transparency: white lies below.
  context.globalCompositeOperation = 'destination-over'
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  const jpeg = await writePicture(canvas, 'image/jpeg', quality)
  if (!jpeg) throw new Error('The image could not be encoded')
  return jpeg
}

export const writePicture = (
  canvas: HTMLCanvasElement | OffscreenCanvas,
  type: string,
  quality: number,
): Promise<Blob | null> =>
  // First: in Firefox a canvas that can do so also has a `toBlob`, which never calls back.
  'convertToBlob' in canvas
    ? canvas.convertToBlob({ type, quality })
    : new Promise((resolve) => canvas.toBlob(resolve, type, quality))

export interface JpegLimits {
  /** The length of the longer side in pixels. */
  longEdge?: number
  /** Pixels of the shorter side: long papers stay legible. */
  shortEdge?: number
  maxBytes?: number
}

const qualities = [0.85, 0.7, 0.55, 0.4]
const smallestEdge = 64

/** Writes a picture as JPEG, and closes it. */
export async function pictureToJpeg(
  picture: ImageBitmap,
  { longEdge = Infinity, shortEdge = Infinity, maxBytes = Infinity }: JpegLimits,
): Promise<Blob> {
  const [short = 1, long = 1] = [picture.width, picture.height].sort((one, other) => one - other)
  let scale = Math.min(1, longEdge / long, shortEdge / short)
  try {
    for (;;) {
      const canvas = drawPicture(picture, scale)
      for (const quality of qualities) {
        const jpeg = await encodeJpeg(canvas, quality)
        if (jpeg.size <= maxBytes || (quality === qualities.at(-1) && long * scale <= smallestEdge))
          return jpeg
      }
      scale *= 0.75
    }
  } finally {
    picture.close()
  }
}
