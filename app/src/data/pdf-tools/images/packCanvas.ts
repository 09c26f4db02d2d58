import { PdfToolFailure } from '../toolOutput'

/** What is drawn, as a file of one type. Safari writes no WebP: it answers a PNG instead. */
export async function packCanvas(canvas: OffscreenCanvas, type: string, quality?: number): Promise<Blob> {
  const file = await canvas.convertToBlob({ type, quality })
  if (file.type !== type) throw new PdfToolFailure('FORMAT_UNWRITABLE', `This browser writes no ${type}`)
  return file
}
