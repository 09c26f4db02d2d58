/*
 * Loads the pictures of shots and puts them into the shots as JPEG data, in plain black and white
 * if a wireframe is wanted. `embedShotImages` goes through shots and assets, `embed` decides for
 * each asset, and `toJpeg` redraws the picture on a canvas. All pictures load side by side, and
 * since a failure is caught for each asset, one bad link doesn't stop the others. The shots passed
 * in are not changed.
 */
import { reportWarn } from '@/shared/services/logger'
import { printableImage } from '@/shared/utils/printableImage'
import type { PdfShot } from './snapshotTypes'

type Asset = NonNullable<PdfShot['media_assets']>[number]

const quality = 0.8

/** The shots with their pictures as JPEG data; one that cannot be loaded stays a link. */
export async function embedShotImages(shots: unknown, isWireframe = false): Promise<PdfShot[]> {
  if (!Array.isArray(shots)) return []
  return Promise.all(
    (shots as PdfShot[]).map(async (shot) =>
      Array.isArray(shot?.media_assets)
        ? {
            ...shot,
            media_assets: await Promise.all(shot.media_assets.map((asset) => embed(asset, isWireframe))),
          }
        : shot,
    ),
  )
}

async function embed(asset: Asset, isWireframe: boolean): Promise<Asset> {
  const { type, uri } = asset ?? {}
  // Other media and pictures without an address pass through untouched.
  if (type !== 'image' || !uri) return asset
  // Without a browser there is no canvas, so the address itself is handed on as `data`.
  if (typeof window === 'undefined' || typeof document === 'undefined') return { ...asset, data: uri }
  try {
    // What can be printed already is not encoded again, which would cost quality.
    const data = printableImage.test(uri) ? uri : await toJpeg(uri)
    return { ...asset, data: isWireframe ? await toWireframe(data) : data }
  } catch (error) {
    reportWarn({ message: 'A shot picture stays a link', error, source: 'pdfExportService.embedShotImages' })
    return asset
  }
}

const toWireframe = (data: string): Promise<string> =>
  toJpeg(data, ({ data: pixels }) => {
    const at = (index: number) => pixels[index] ?? 0
    // Four values make a pixel: red, green, blue and opacity, which is left alone. Pure red gives
    // 0.299 × 255 ≈ 76 and turns black; yellow gives about 226 and turns white.
    for (let pixel = 0; pixel < pixels.length; pixel += 4) {
      const luminance = 0.299 * at(pixel) + 0.587 * at(pixel + 1) + 0.114 * at(pixel + 2)
      pixels[pixel] = pixels[pixel + 1] = pixels[pixel + 2] = luminance > 128 ? 255 : 0
    }
  }).catch(() => data) // the picture in colour is better than none

async function toJpeg(address: string, change?: (pixels: ImageData) => void): Promise<string> {
  const image = await loadImage(address)
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  const drawing = canvas.getContext('2d')
  if (!drawing) throw new Error('This browser cannot draw pictures')
  drawing.fillStyle = '#ffffff' // JPEG knows no transparency: it would turn black
  drawing.fillRect(0, 0, canvas.width, canvas.height)
  drawing.drawImage(image, 0, 0)
  // Has to run after the drawing and before the export, or the change would not be in the JPEG.
  if (change) {
    const pixels = drawing.getImageData(0, 0, canvas.width, canvas.height)
    change(pixels)
    drawing.putImageData(pixels, 0, 0)
  }
  return canvas.toDataURL('image/jpeg', quality)
}

function loadImage(address: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image()
    // Must be set before `src`. A picture from another origin loaded without it taints the canvas,
    // and reading its pixels or exporting it would then throw.
    image.crossOrigin = 'anonymous'
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('Failed to load image'))
    image.src = address
  })
}
