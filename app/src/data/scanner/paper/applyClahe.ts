/*
 * Raises the contrast of a picture region by region with OpenCV. The pixels go from RGBA to Lab,
 * where lightness is a channel of its own, so only that one is evened out before they go back onto
 * a new canvas.
 */
import {
  type Adjustment,
  adjustBrightnessContrast,
  type Canvas,
  contextOf,
  createCanvas,
} from './canvasTools'
import type { Cv } from './detectPaperQuad'
import { withMats } from './withMats'

/** Evens out the light: faint print in a shadow gets the contrast of the rest. */
export function applyClahe(cv: Cv, canvas: Canvas, adjustment: Adjustment = {}): Canvas {
  const pixels = contextOf(canvas)?.getImageData(0, 0, canvas.width, canvas.height)
  const result = createCanvas(canvas.width, canvas.height)
  if (!pixels || !result) return canvas
  withMats((keep) => {
    const image = keep(cv.matFromImageData(pixels))
    cv.cvtColor(image, image, cv.COLOR_RGBA2RGB)
    cv.cvtColor(image, image, cv.COLOR_RGB2Lab)
    const channels = keep(new cv.MatVector())
    cv.split(image, channels)
    const light = keep(channels.get(0))
    keep(new cv.CLAHE(2, new cv.Size(8, 8))).apply(light, light)
    channels.set(0, light)
    cv.merge(channels, image)
    cv.cvtColor(image, image, cv.COLOR_Lab2RGB)
    cv.cvtColor(image, image, cv.COLOR_RGB2RGBA)
    // image.data is a view of OpenCV's memory, so it is copied out in here; back in RGBA, its
    // length fits.
    pixels.data.set(image.data)
  })
  contextOf(result)?.putImageData(pixels, 0, 0)
  return adjustBrightnessContrast(result, adjustment)
}
