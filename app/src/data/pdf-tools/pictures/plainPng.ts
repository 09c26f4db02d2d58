/*
 * Puts a PNG into a PDF without decoding its pixels. It walks the chunks to collect palette and
 * data, joins the data and registers it with the settings that tell a PDF reader how the rows were
 * packed. On null nothing was registered, and the caller has to embed the picture in another way.
 */
import { type PDFContext, PDFHexString, type PDFRef } from '@cantoo/pdf-lib'

/**
 * Samples for each pixel by color type: gray, RGB, palette. Types with an alpha channel are absent
 * and so end in null.
 */
const colorsOf: Readonly<Record<number, number>> = { 0: 1, 2: 3, 3: 1 }

/** A PNG's data goes in as it is, since a PDF packs pictures likewise; null for transparent and interlaced ones. */
export function embedPlainPng(
  context: PDFContext,
  png: Uint8Array,
): { ref: PDFRef; width: number; height: number } | null {
  const view = new DataView(png.buffer, png.byteOffset, png.byteLength)
  const data: Uint8Array[] = []
  let palette: Uint8Array | undefined
  let place = 8
  while (place + 12 <= png.length) {
    const length = view.getUint32(place)
    const kind = String.fromCharCode(...png.subarray(place + 4, place + 8))
    const part = png.subarray(place + 8, place + 8 + length)
    if (kind === 'tRNS' || kind === 'acTL') return null
    if (kind === 'PLTE') palette = part
    if (kind === 'IDAT') data.push(part)
    if (kind === 'IEND') break
    // Length, kind and checksum take 4 bytes each: a chunk with 13 bytes of data at 8 is followed
    // by one at 33.
    place += 12 + length
  }
  const width = view.getUint32(16)
  const height = view.getUint32(20)
  const [bits = 8, kind = 6, , , interlace] = png.subarray(24, 29)
  const colors = colorsOf[kind]
  if (!colors || interlace || !data.length || (kind === 3 && !palette)) return null
  const hex = palette && Array.from(palette, (byte) => byte.toString(16).padStart(2, '0')).join('')
  // The IDAT chunks are slices of one compressed stream, so they only unpack when joined in order.
  const whole = new Uint8Array(data.reduce((sum, part) => sum + part.length, 0))
  let offset = 0
  for (const part of data) {
    whole.set(part, offset)
    offset += part.length
  }
  const stream = context.stream(whole, {
    Type: 'XObject',
    Subtype: 'Image',
    Width: width,
    Height: height,
    BitsPerComponent: bits,
    ColorSpace:
      kind === 3 && palette && hex
        ? ['Indexed', 'DeviceRGB', palette.length / 3 - 1, PDFHexString.of(hex)]
        : colors === 3
          ? 'DeviceRGB'
          : 'DeviceGray',
    Filter: 'FlateDecode',
    DecodeParms: { Predictor: 15, Colors: colors, BitsPerComponent: bits, Columns: width },
  })
  return { ref: context.register(stream), width, height }
}
