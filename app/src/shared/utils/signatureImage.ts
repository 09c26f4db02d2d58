import { printableImage } from './printableImage'

/** The largest image file that the signature upload takes. */
export const maxSignatureFileBytes = 10 * 1024 * 1024
const maxWidth = 1024
const maxHeight = 512
const targetLength = 500 * 1024

async function load(dataUrl: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = dataUrl
  await image.decode()
  return image
}

/** Whether this browser can draw a picture; the photos of some phones are pictures only there. */
export const canShowImage = (dataUrl: string): Promise<boolean> =>
  load(dataUrl).then(
    () => true,
    () => false,
  )

/** The picture on white paper, no larger than a signature has to be. */
async function drawOnPaper(dataUrl: string): Promise<HTMLCanvasElement> {
  const image = await load(dataUrl)
  const scale = Math.min(maxWidth / image.naturalWidth, maxHeight / image.naturalHeight, 1)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser cannot draw pictures')
  context.fillStyle = 'white' // JPEG would turn transparent strokes' ground black.
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas
}

/**
 * Shrinks an uploaded signature, given as a data address, and makes one that papers can hold of any other picture.
 * Whatever fails, the input stays usable.
 */
export async function downscaleSignatureImage(dataUrl: string): Promise<string> {
  if (typeof document === 'undefined') return dataUrl
  try {
    const canvas = await drawOnPaper(dataUrl)
    let smaller = ''
    for (const quality of [0.85, 0.7, 0.55, 0.4]) {
      smaller = canvas.toDataURL('image/jpeg', quality)
      if (smaller.length <= targetLength) break
    }
    return smaller.length < dataUrl.length || !printableImage.test(dataUrl) ? smaller : dataUrl
  } catch {
    return dataUrl
  }
}

/**
 * A signature as a paper can hold it: others may have sent any picture, or a damaged one. Nothing where it can't be
 * read, so that there is a paper all the same.
 */
export const printableSignature = (dataUrl: string): Promise<string | undefined> =>
  drawOnPaper(dataUrl)
    .then((canvas) => canvas.toDataURL('image/png'))
    .catch(() => undefined)
