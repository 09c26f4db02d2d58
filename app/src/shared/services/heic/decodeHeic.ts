import libheif from 'libheif-js/libheif-wasm/libheif-bundle.mjs'

export interface Picture {
  data: Uint8ClampedArray<ArrayBuffer>
  width: number
  height: number
  colorSpace: PredefinedColorSpace
}

/** The picture in a HEIC file, turned as it was taken. A phone's photo takes a second or two. */
export async function decodeHeic(file: ArrayBuffer): Promise<Picture> {
  const { HeifDecoder } = libheif()
  const images = new HeifDecoder().decode(new Uint8Array(file))
  try {
    const image = images.find((candidate) => candidate.is_primary()) ?? images[0]
    if (!image) throw new Error('The HEIC file holds no picture that can be read')
    const width = image.get_width()
    const height = image.get_height()
    const target: Picture = {
      data: new Uint8ClampedArray(width * height * 4),
      width,
      height,
      colorSpace: isDisplayP3(file) ? 'display-p3' : 'srgb',
    }
    return await new Promise((resolve, reject) =>
      image.display(target, (picture) =>
        picture ? resolve(picture) : reject(new Error('The HEIC file could not be decoded')),
      ),
    )
  } finally {
    for (const image of images) image.free()
  }
}

/** Phones photograph in wider colours, which look pale when taken for the usual ones. */
function isDisplayP3(file: ArrayBuffer): boolean {
  const start = new TextDecoder('latin1').decode(file.slice(0, 65_536))
  return start.includes([...'Display P3'].join('\0')) // The profile's name, in letters of two bytes.
}
