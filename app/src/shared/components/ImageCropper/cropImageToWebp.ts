/** A part of a picture, in percent of its width and height as it is turned. */
export interface CropArea {
  x: number
  y: number
  width: number
  height: number
}

/** Turns the picture by some degrees and cuts the part out, as WebP or, where the browser cannot write that, as JPEG. */
export async function cropImageToWebp(
  image: Blob,
  area: CropArea,
  maxEdge: number,
  rotation = 0,
): Promise<Blob> {
  const picture = await createImageBitmap(image)
  try {
    const angle = (rotation * Math.PI) / 180
    const cos = Math.abs(Math.cos(angle))
    const sin = Math.abs(Math.sin(angle))
    const wide = picture.width * cos + picture.height * sin
    const high = picture.width * sin + picture.height * cos
    const width = (wide * area.width) / 100
    const height = (high * area.height) / 100
    const scale = Math.min(1, maxEdge / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * scale))
    canvas.height = Math.max(1, Math.round(height * scale))
    const context = canvas.getContext('2d')
    if (!context) throw new Error('This browser cannot draw pictures')
    context.scale(canvas.width / width, canvas.height / height)
    context.translate(wide / 2 - (wide * area.x) / 100, high / 2 - (high * area.y) / 100)
    context.rotate(angle)
    context.drawImage(picture, -picture.width / 2, -picture.height / 2)
    const write = (type: string) => new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.85))
    const webp = await write('image/webp')
    const result = webp?.type === 'image/webp' ? webp : await write('image/jpeg')
    if (!result) throw new Error('The picture could not be written')
    return result
  } finally {
    picture.close()
  }
}
