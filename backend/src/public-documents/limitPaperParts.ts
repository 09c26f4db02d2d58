import { decodePDFRawStream, PDFContext, PDFRawStream } from '@cantoo/pdf-lib'
import { limits } from '../limits'

interface Decoder {
  ensureBuffer(bytes: number): Uint8Array
}

/**
 * A part of a PDF is packed: few bytes may hold gigabytes, which the library would unpack at once. It leaves out what
 * fails; the answer tells whether that has happened since it was last asked.
 */
export function limitPaperParts(): () => boolean {
  const packed = PDFRawStream.of(
    PDFContext.create().obj({ Filter: 'FlateDecode' }),
    new Uint8Array([120, 156]),
  )
  const decoder = Object.getPrototypeOf(Object.getPrototypeOf(decodePDFRawStream(packed))) as Decoder
  const { ensureBuffer } = decoder
  let isTooLarge = false
  decoder.ensureBuffer = function (this: Decoder, bytes: number) {
    if (bytes <= limits.paperPart) return ensureBuffer.call(this, bytes)
    isTooLarge = true
    throw new Error('A part of this PDF is too large.')
  }
  return () => {
    const wasTooLarge = isTooLarge
    isTooLarge = false
    return wasTooLarge
  }
}
