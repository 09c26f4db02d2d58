import {
  decodePDFRawStream,
  PDFArray,
  PDFBool,
  type PDFContext,
  PDFName,
  PDFNumber,
  PDFRawStream,
} from '@cantoo/pdf-lib'

export interface ImageDescriptor {
  kind: 'jpeg' | 'flate'
  width: number
  height: number
  /** The colour channels of "flate": 3 for colours, 1 for grey. */
  components: 1 | 3
  /** Whether the colours are measured: then the profile stays. */
  hasProfile: boolean
}

const name = PDFName.of

/** What can be made smaller without looking different; all others answer null and stay as they are. */
export function classifyImageStream(context: PDFContext, { dict }: PDFRawStream): ImageDescriptor | null {
  const get = (key: string) => {
    const value = dict.get(name(key))
    return value && context.lookup(value)
  }
  const numberOf = (key: string) => {
    const value = get(key)
    return value instanceof PDFNumber ? value.asNumber() : 0
  }
  const width = numberOf('Width')
  const height = numberOf('Height')
  if (!width || !height || get('ImageMask') === PDFBool.True || get('Mask') || get('Decode')) return null
  // A picture whose edges were mixed with a colour stays: a new one wouldn't fit that.
  const softMask = get('SMask')
  if (softMask instanceof PDFRawStream && softMask.dict.get(name('Matte'))) return null

  const space = get('ColorSpace')
  let components: number | undefined
  if (space === name('DeviceRGB')) components = 3
  if (space === name('DeviceGray')) components = 1
  const hasProfile = space instanceof PDFArray && space.get(0) === name('ICCBased')
  if (hasProfile) {
    const profile = context.lookup(space.get(1))
    const count = profile instanceof PDFRawStream && profile.dict.get(name('N'))
    // JPEGs come out with three colours, which a grey profile doesn't fit.
    if (count instanceof PDFNumber && count.asNumber() === 3) components = 3
  }
  if (components !== 1 && components !== 3) return null
  const facts = { width, height, components, hasProfile } as const
  const filter = get('Filter')
  if (filter === name('DCTDecode')) return { ...facts, kind: 'jpeg' }
  const isPlain = !get('DecodeParms') && !get('DP') && numberOf('BitsPerComponent') === 8
  return filter === name('FlateDecode') && isPlain ? { ...facts, kind: 'flate' } : null
}

/** What a camera or a program notes in its own words: how it was held, where, when, and of whom. */
const notes = new Set([0xe1, 0xed, 0xfe])

/** PDFs ignore how a camera was held, browsers don't: without its notes both see the same. */
export function withoutExif(jpeg: Uint8Array): Uint8Array {
  const parts = [jpeg.subarray(0, 2)]
  let place = 2
  while (jpeg[place] === 0xff && jpeg[place + 1] !== 0xda && place + 4 < jpeg.length) {
    const end = place + 2 + (((jpeg[place + 2] ?? 0) << 8) | (jpeg[place + 3] ?? 0))
    if (!notes.has(jpeg[place + 1] ?? 0)) parts.push(jpeg.subarray(place, end))
    place = end
  }
  parts.push(jpeg.subarray(place))
  const whole = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
  let offset = 0
  for (const part of parts) {
    whole.set(part, offset)
    offset += part.length
  }
  return whole
}

async function decode(stream: PDFRawStream, { kind, width, height, components }: ImageDescriptor) {
  if (kind === 'jpeg') {
    const file = new Blob([withoutExif(stream.contents) as Uint8Array<ArrayBuffer>], { type: 'image/jpeg' })
    return createImageBitmap(file, { colorSpaceConversion: 'none' })
  }
  const samples = decodePDFRawStream(stream).decode()
  if (samples.length < width * height * components) return null
  const pixels = new Uint8ClampedArray(width * height * 4).fill(255)
  for (let pixel = 0; pixel < width * height; pixel++) {
    for (let part = 0; part < 3; part++)
      pixels[pixel * 4 + part] = samples[pixel * components + (components === 3 ? part : 0)] ?? 0
  }
  return createImageBitmap(new ImageData(pixels, width, height), { colorSpaceConversion: 'none' })
}

/** A smaller JPEG of the same picture; null where there is none. */
export async function reencodeImage(
  stream: PDFRawStream,
  descriptor: ImageDescriptor,
  quality: number,
  maxDimension: number,
): Promise<{ bytes: Uint8Array; width: number; height: number } | null> {
  const picture = await decode(stream, descriptor).catch(() => null) // Damaged: it stays as it is.
  if (!picture) return null
  try {
    if (picture.width !== descriptor.width || picture.height !== descriptor.height) return null
    const scale = Math.min(1, maxDimension / Math.max(picture.width, picture.height))
    const width = Math.max(1, Math.round(picture.width * scale))
    const height = Math.max(1, Math.round(picture.height * scale))
    const canvas = new OffscreenCanvas(width, height)
    const context = canvas.getContext('2d')
    if (!context) return null
    context.imageSmoothingQuality = 'high'
    context.drawImage(picture, 0, 0, width, height)
    const file = await canvas.convertToBlob({ type: 'image/jpeg', quality })
    const bytes = new Uint8Array(await file.arrayBuffer())
    return bytes.length < stream.contents.length ? { bytes, width, height } : null
  } finally {
    picture.close()
  }
}
