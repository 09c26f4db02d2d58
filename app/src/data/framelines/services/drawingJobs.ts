import { drawPicture, writePicture } from '@/shared/services/jpeg/drawPicture'
import { drawFrameLines } from '../drawing/drawFrameLines'
import { drawLeader } from '../drawing/drawLeader'
import type { Leader, LeaderPictures } from '../drawing/leader'
import type { Surface } from '../drawing/surface'
import type { PictureSize } from '../geometry'
import type { Outline } from '../outlines'

/** No camera that plays back a leader needs more, and few browsers draw more. */
const widest = 8192

const openCanvas = (width: number, height: number) =>
  typeof OffscreenCanvas === 'undefined'
    ? Object.assign(document.createElement('canvas'), { width, height })
    : new OffscreenCanvas(width, height)

/** A picture too large for the browser takes every stroke, and comes out empty. */
function isDrawn(surface: Surface, width: number, height: number): boolean {
  surface.fillStyle = '#fff'
  surface.fillRect(width - 1, height - 1, 1, 1)
  const [, , , opacity] = surface.getImageData(width - 1, height - 1, 1, 1).data
  surface.clearRect(width - 1, height - 1, 1, 1)
  return opacity === 255
}

/** Answers null where the browser can't draw so large a picture. */
async function toPng(
  size: PictureSize,
  share: number,
  /** Gets how many pixels of the picture make one of the file. */
  draw: (surface: Surface, pixel: number) => void,
): Promise<Blob | null> {
  const scale = Math.min(1, widest / size.width) * share
  const width = Math.round(size.width * scale)
  const height = Math.round(size.height * scale)
  try {
    const canvas = openCanvas(width, height)
    const surface = canvas.getContext('2d', { willReadFrequently: true }) as Surface | null
    if (!surface || !isDrawn(surface, width, height)) return null
    surface.scale(width / size.width, height / size.height)
    draw(surface, size.width / width)
    return await writePicture(canvas, 'image/png', 1)
  } catch (error) {
    if (error instanceof RangeError || error instanceof DOMException) return null // no memory for it
    throw error
  }
}

export const linesToPng = (
  {
    size,
    outlines,
    centerMarker,
  }: { size: PictureSize; outlines: readonly Outline[]; centerMarker: boolean },
  share: number,
): Promise<Blob | null> =>
  toPng(size, share, (surface) => drawFrameLines(surface, size, outlines, { centerMarker }))

export const leaderToPng = (leader: Leader, pictures: LeaderPictures, share: number): Promise<Blob | null> =>
  toPng(leader.size, share, (surface, pixel) => drawLeader(surface, leader, pictures, pixel))

/** A small copy that keeps its transparency. Throws on what this browser can't read. */
export async function shrinkPicture(file: Blob, maxEdge: number): Promise<Blob> {
  const picture = await createImageBitmap(file)
  try {
    const small = drawPicture(picture, Math.min(1, maxEdge / Math.max(picture.width, picture.height)))
    const png = await writePicture(small, 'image/png', 1)
    if (!png) throw new Error('The picture could not be written')
    return png
  } finally {
    picture.close()
  }
}
