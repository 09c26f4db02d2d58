import { packCanvas } from '../images/packCanvas'
import type { Pixels } from './openPdfium'

/** JPEG, PNG or WebP; `quality` from 0 to 1. The pixels are read at once. */
export async function encodePixels(
  { width, height, data }: Pixels,
  type: string,
  quality?: number,
  canvas = new OffscreenCanvas(width, height),
): Promise<Uint8Array<ArrayBuffer>> {
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
  // Otherwise the pixels go to the graphics card, only to be read back from there.
  const context = canvas.getContext('2d', { willReadFrequently: true })
  context?.putImageData(new ImageData(data, width, height), 0, 0)
  return new Uint8Array(await (await packCanvas(canvas, type, quality)).arrayBuffer())
}
