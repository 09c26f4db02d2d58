import type { PDFContext, PDFRef } from '@cantoo/pdf-lib'

export interface TiffPicture {
  width: number
  height: number
  /** Four bytes a pixel: red, green, blue, and how opaque it is. */
  pixels: Uint8Array
  /** As photos have it: 1 stands upright. */
  orientation: number
}

const mostPixels = 50_000_000

const isSmallCopy = 1
const jpeg = 7

/** The pages of a TIFF, which no browser draws, one after the other. Throws for kinds that can't be read, and for damaged ones. */
export async function* readTiffPages(file: Uint8Array): AsyncGenerator<TiffPicture, void> {
  const { decode, decodeImage, toRGBA8 } = (await import('utif2')).default
  const bytes = file.slice().buffer
  for (const picture of decode(bytes)) {
    const factOf = (name: `t${number}`) => {
      const fact = picture[name]
      return Number(Array.isArray(fact) && fact[0])
    }
    if (factOf('t254') & isSmallCopy) continue
    const width = factOf('t256')
    const height = factOf('t257')
    // Asked before it is unpacked, which takes the memory.
    if (!width || !height || width * height > mostPixels) throw new Error('No picture to show')
    const parts = factOf('t277') || 1
    if (factOf('t259') === jpeg && parts !== 3) {
      // The library makes red, green and blue of each JPEG: with wrong colors of four parts, and without room of one.
      if (parts > 3) throw new Error('A JPEG of four colors')
      Object.assign(picture, { t258: [8, 8, 8], t262: [2], t277: [3] })
    }
    decodeImage(bytes, picture)
    const hasInks = factOf('t262') === printed
    const pixels = hasInks ? mixInks(picture.data, parts, width * height) : toRGBA8(picture)
    yield { width, height, pixels, orientation: factOf('t274') || 1 }
  }
}

/** The first picture of a TIFF. */
export async function readTiff(file: Uint8Array): Promise<TiffPicture> {
  for await (const picture of readTiffPages(file)) return picture
  throw new Error('No picture to show')
}

/** Cyan, magenta, yellow and black. */
const printed = 5

/** As light. The library mixes inks with the help of a page, which no worker has. */
function mixInks(inks: Uint8Array, parts: number, count: number): Uint8Array {
  const pixels = new Uint8Array(count * 4).fill(255)
  for (let pixel = 0; pixel < count; pixel++) {
    const start = pixel * parts
    const light = 255 - (inks[start + 3] ?? 0)
    for (let part = 0; part < 3; part++) {
      pixels[pixel * 4 + part] = ((255 - (inks[start + part] ?? 0)) * light) / 255
    }
  }
  return pixels
}

/** The same picture as a part of a PDF, without a loss. */
export function embedPixels(
  context: PDFContext,
  { width, height, pixels }: Omit<TiffPicture, 'orientation'>,
): PDFRef {
  const colors = new Uint8Array(width * height * 3)
  const opacity = new Uint8Array(width * height)
  for (let index = 0; index < opacity.length; index++) {
    for (let part = 0; part < 3; part++) colors[index * 3 + part] = pixels[index * 4 + part] ?? 0
    opacity[index] = pixels[index * 4 + 3] ?? 255
  }
  const embed = (samples: Uint8Array, space: string, more = {}) =>
    context.register(
      context.flateStream(samples, {
        Type: 'XObject',
        Subtype: 'Image',
        Width: width,
        Height: height,
        BitsPerComponent: 8,
        ColorSpace: space,
        ...more,
      }),
    )
  const isOpaque = opacity.every((value) => value === 255)
  return embed(colors, 'DeviceRGB', isOpaque ? {} : { SMask: embed(opacity, 'DeviceGray') })
}
