import { drawInWorker } from '@/data/framelines/services/drawInWorker'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { writePicture } from '@/shared/services/jpeg/drawPicture'

/** Many logos are SVG, which only the page can read. */
async function svgToPng(svg: Blob, maxEdge: number): Promise<Blob> {
  const image = new Image()
  image.src = URL.createObjectURL(svg)
  try {
    await image.decode()
    const scale = maxEdge / Math.max(image.naturalWidth, image.naturalHeight)
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    const png = await writePicture(canvas, 'image/png', 1)
    if (!png) throw new Error('The drawing has no size')
    return png
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** A copy that is small enough to keep. Throws on what is no picture. */
export async function shrinkPicture(file: Blob, maxEdge: number, { keepsTransparency = false } = {}) {
  if (file.type === 'image/svg+xml') return svgToPng(file, maxEdge)
  // What the worker can't read may still be HEIC.
  const png =
    keepsTransparency && (await drawInWorker((jobs) => jobs.shrinkPicture(file, maxEdge)).catch(() => null))
  return png || convertToJpeg(file, maxEdge)
}
