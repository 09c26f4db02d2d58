export type Canvas = HTMLCanvasElement | OffscreenCanvas
type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

/** The length of the longer side from which on letters are large enough to be read. */
const upscaleCeiling = 1000
const targetEdge = 1600
const mostUpscaling = 3

export const contextOf = (canvas: Canvas) =>
  canvas.getContext('2d', { willReadFrequently: true }) as Context | null

/** Works on the page and in its workers; null elsewhere. */
export function createCanvas(width: number, height: number): Canvas | null {
  if (typeof OffscreenCanvas !== 'undefined') return new OffscreenCanvas(width, height)
  if (typeof document === 'undefined') return null
  return Object.assign(document.createElement('canvas'), { width, height })
}

const isCanvas = (source: unknown): source is Canvas =>
  typeof (source as Canvas | null)?.getContext === 'function'

/** A copy to draw on; null for what is no picture. */
export async function imageSourceToCanvas(source: unknown): Promise<Canvas | null> {
  if (isCanvas(source)) return drawCopy(source)
  if (!(source instanceof Blob) || typeof createImageBitmap === 'undefined') return null
  const bitmap = await createImageBitmap(source)
  try {
    return drawCopy(bitmap)
  } finally {
    bitmap.close()
  }
}

function drawCopy(source: Canvas | ImageBitmap, width = source.width, height = source.height): Canvas | null {
  if (!width || !height) return null
  const canvas = createCanvas(width, height)
  const context = canvas && contextOf(canvas)
  if (!context) return null
  context.imageSmoothingEnabled = true
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, width, height)
  return canvas
}

/** Small letters are read better when they are drawn larger. */
export function upscaleSmallImage(canvas: Canvas): Canvas {
  const longest = Math.max(canvas.width, canvas.height)
  if (!longest || longest >= upscaleCeiling) return canvas
  const factor = Math.min(mostUpscaling, targetEdge / longest)
  if (factor <= 1) return canvas
  return drawCopy(canvas, Math.round(canvas.width * factor), Math.round(canvas.height * factor)) ?? canvas
}

export interface Adjustment {
  /** The change, from -100 to 100. */
  brightness?: number
  contrast?: number
}

export function adjustBrightnessContrast(
  canvas: Canvas,
  { brightness = 0, contrast = 0 }: Adjustment = {},
): Canvas {
  const context = brightness || contrast ? contextOf(canvas) : null
  if (!context) return canvas
  const steepness = (contrast / 100) * 255
  const factor = (259 * (steepness + 255)) / (255 * (259 - steepness))
  const offset = 128 + (brightness / 100) * 255
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height)
  // This kind of array rounds and keeps within 0 and 255 by itself.
  const answers = Uint8ClampedArray.from({ length: 256 }, (_, value) => factor * (value - 128) + offset)
  for (let index = 0; index < pixels.data.length; index += 4) {
    for (let channel = index; channel < index + 3; channel += 1)
      pixels.data[channel] = answers[pixels.data[channel] ?? 0] ?? 0
  }
  context.putImageData(pixels, 0, 0)
  return canvas
}

export async function encodeCanvas(canvas: Canvas, type: string, quality: number): Promise<Blob> {
  const blob =
    'convertToBlob' in canvas
      ? await canvas.convertToBlob({ type, quality })
      : await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))
  if (!blob) throw new Error('The picture could not be written')
  return blob
}

/** Unused so far: a JPEG stays as it is. */
export async function toJpegBytes(image: Blob, quality: number): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = image.type === 'image/jpeg' ? null : await imageSourceToCanvas(image)
  const jpeg = canvas ? await encodeCanvas(canvas, 'image/jpeg', quality) : image
  return new Uint8Array(await jpeg.arrayBuffer())
}
