/*
 * Takes a picture out of a PDF page, either as the JPEG bytes stored in it or as pixels drawn by
 * the engine. `readImage` chooses between the two, and `packImage` turns the result into a file's
 * bytes, encoding pixels as PNG and passing JPEG on as it is.
 */
import { withoutExif } from '../images/reencodeImage'
import { encodePixels } from './encodePixels'
import type { Pdfium, Pixels, Size } from './openPdfium'

export type FoundImage = { jpeg: Uint8Array } | { pixels: Pixels }

/**
 * The text ends at the first zero byte; what follows it in the room is not part of the name.
 */
const textOf = (bytes: Uint8Array) => new TextDecoder('latin1').decode(bytes).replace(/\0.*$/s, '')

/** The size of a picture in pixels. */
export const readImageSize = ({ engine, heap, withRoom }: Pdfium, image: number): Size =>
  withRoom(8, (room) => {
    engine.FPDFImageObj_GetImagePixelSize(image, room, room + 4)
    return { width: heap().getUint32(room, true), height: heap().getUint32(room + 4, true) }
  })

/** A photo as its camera packed it; all others, and transparent ones, as they look. */
export function readImage(pdfium: Pdfium, page: number, image: number): FoundImage | null {
  const { engine, heap, withRoom } = pdfium
  // With a second filter the stored bytes would be wrapped once more and be no JPEG by themselves.
  const isPlainJpeg =
    engine.FPDFImageObj_GetImageFilterCount(image) === 1 && !engine.FPDFPageObj_HasTransparency(image)
  const filter =
    isPlainJpeg &&
    withRoom(40, (room) => {
      engine.FPDFImageObj_GetImageFilter(image, 0, room, 40)
      return textOf(new Uint8Array(heap().buffer, room, 40))
    })
  if (filter === 'DCTDecode') {
    // The first call has no room and only asks for the size; the second one fills room of that
    // size.
    const size = engine.FPDFImageObj_GetImageDataRaw(image, 0, 0)
    const jpeg = withRoom(size, (room) => {
      engine.FPDFImageObj_GetImageDataRaw(image, room, size)
      return new Uint8Array(heap().buffer.slice(room, room + size))
    })
    return { jpeg: withoutExif(jpeg) }
  }
  const { width, height } = readImageSize(pdfium, image)
  if (!width || !height) return null
  return withRoom(24, (room) => {
    engine.FPDFPageObj_GetMatrix(image, room)
    const place = Array.from({ length: 6 }, (_, index) => heap().getFloat32(room + index * 4, true))
    // The picture is drawn as large as it lies on the page: with all its pixels only where each has a point.
    engine.FPDFImageObj_SetMatrix(image, width, 0, 0, height, 0, 0)
    const bitmap = engine.FPDFImageObj_GetRenderedBitmap(pdfium.document, page, image)
    const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = place
    // The object gets its own matrix back before the bitmap is checked, so a failed drawing
    // restores it too. `pageToSvg` reads this matrix after the call to place the picture.
    engine.FPDFImageObj_SetMatrix(image, a, b, c, d, e, f)
    if (!bitmap) return null
    try {
      return { pixels: pdfium.readBitmap(bitmap) }
    } finally {
      engine.FPDFBitmap_Destroy(bitmap)
    }
  })
}

export const packImage = async (image: FoundImage): Promise<{ ending: 'jpg' | 'png'; bytes: Uint8Array }> =>
  'jpeg' in image
    ? { ending: 'jpg', bytes: image.jpeg }
    : { ending: 'png', bytes: await encodePixels(image.pixels, 'image/png') }
