import type { PDFContext, PDFRef } from '@cantoo/pdf-lib'

export interface TiffPicture {
  width: number
  height: number
  /** Four bytes a pixel: red, green, blue, and how opaque it is. */
  pixels: Uint8Array
}

const mostPixels = 50_000_000

/** The first picture of a TIFF, which no browser draws. Throws for kinds that can't be read, and for damaged ones. */
export async function readTiff(file: Uint8Array): Promise<TiffPicture> {
  const { decode, decodeImage, toRGBA8 } = (await import('utif2')).default
  const bytes = file.slice().buffer
  const picture = decode(bytes)[0]
  const [width, height] = [picture?.t256, picture?.t257].map((side) => Number(Array.isArray(side) && side[0]))
  // Asked before it is unpacked, which takes the memory.
  if (!picture || !width || !height || width * height > mostPixels) throw new Error('No picture to show')
  decodeImage(bytes, picture)
  const [kind, parts] = [picture.t262, picture.t277].map((fact) => Number(Array.isArray(fact) && fact[0]))
  const pixels = kind === printed && parts ? mixInks(picture.data, parts, width * height) : toRGBA8(picture)
  return { width, height, pixels }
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
export function embedPixels(context: PDFContext, { width, height, pixels }: TiffPicture): PDFRef {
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
