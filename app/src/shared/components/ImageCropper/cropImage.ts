/** A part of a picture, in percent of its width and height. */
export interface CropArea {
  x: number
  y: number
  width: number
  height: number
}

/** Cuts the part out, as WebP or, where the browser cannot write that, as JPEG. */
export async function cropImage(image: Blob, area: CropArea, maxEdge: number): Promise<Blob> {
  const picture = await createImageBitmap(image)
  try {
    const width = (picture.width * area.width) / 100
    const height = (picture.height * area.height) / 100
    const scale = Math.min(1, maxEdge / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * scale))
    canvas.height = Math.max(1, Math.round(height * scale))
    const context = canvas.getContext('2d')
    if (!context) throw new Error('This browser cannot draw pictures')
    const [left, top] = [(picture.width * area.x) / 100, (picture.height * area.y) / 100]
    context.drawImage(picture, left, top, width, height, 0, 0, canvas.width, canvas.height)
    const write = (type: string) => new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.85))
    const webp = await write('image/webp')
    const result = webp?.type === 'image/webp' ? webp : await write('image/jpeg')
    if (!result) throw new Error('The picture could not be written')
    return result
  } finally {
    picture.close()
  }
}
