import { type PDFDocument, PDFName, PDFRawStream } from '@cantoo/pdf-lib'
import { workSideBySide } from '@/shared/utils/workSideBySide'
import { collectImageXObjects } from './findPlaces'
import { classifyImageStream, reencodeImage } from './reencodeImage'

interface ShrinkOptions {
  /** The quality from 0 to 1. */
  quality: number
  /** Pixels by inch at the largest place; 0 for any number. */
  mostDpi: number
  /** The longest side in pixels; 0 for any length. */
  longestSide: number
}

const name = PDFName.of
/** Nearly all of the time goes into decoding, which browsers do side by side. */
const sideBySide = 4

export async function shrinkImages(
  document: PDFDocument,
  { quality, mostDpi, longestSide }: ShrinkOptions,
  progress: (percent: number) => void,
): Promise<void> {
  const { context } = document
  const images = collectImageXObjects(document)
  let done = 0
  await workSideBySide(images, sideBySide, async (image) => {
    const { ref, stream } = image
    const descriptor = classifyImageStream(context, stream)
    if (descriptor) {
      const enough = mostDpi ? (Math.max(image.width, image.height) / 72) * mostDpi : Number.POSITIVE_INFINITY
      const limit = Math.min(Math.ceil(enough) || 1, longestSide || Number.POSITIVE_INFINITY)
      const smaller = await reencodeImage(stream, descriptor, quality, limit)
      if (smaller) {
        const dict = stream.dict.clone(context)
        dict.set(name('Filter'), name('DCTDecode'))
        dict.delete(name('DecodeParms'))
        dict.set(name('Width'), context.obj(smaller.width))
        dict.set(name('Height'), context.obj(smaller.height))
        dict.set(name('BitsPerComponent'), context.obj(8))
        if (!descriptor.hasProfile) dict.set(name('ColorSpace'), name('DeviceRGB'))
        context.assign(ref, PDFRawStream.of(dict, smaller.bytes))
      }
    }
    done++
    progress((done / images.length) * 100)
  })
}
