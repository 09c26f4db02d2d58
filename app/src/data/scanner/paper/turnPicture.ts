import { contextOf, createCanvas, encodeCanvas, imageSourceToCanvas } from './canvasTools'
import type { Quad } from './quad'

/** A quarter to the right. */
export async function turnPicture(picture: Blob): Promise<Blob> {
  const source = await imageSourceToCanvas(picture)
  const canvas = source && createCanvas(source.height, source.width)
  const context = canvas && contextOf(canvas)
  if (!context) throw new Error('The picture could not be turned')
  context.translate(canvas.width, 0)
  context.rotate(Math.PI / 2)
  context.drawImage(source, 0, 0)
  return encodeCanvas(canvas, 'image/jpeg', 0.92)
}

/** Where the corners of a sheet lie once its photo was turned, in shares of the photo. */
export const turnQuad = ([upperLeft, upperRight, lowerRight, lowerLeft]: Quad): Quad =>
  [lowerLeft, upperLeft, upperRight, lowerRight].map(({ x, y }) => ({ x: 1 - y, y: x })) as Quad
