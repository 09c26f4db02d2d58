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

/** Shrinks an uploaded signature, given as a data address. Whatever fails, the input stays usable. */
export async function downscaleSignatureImage(dataUrl: string): Promise<string> {
  if (typeof document === 'undefined') return dataUrl
  try {
    const image = await load(dataUrl)
    const scale = Math.min(maxWidth / image.naturalWidth, maxHeight / image.naturalHeight, 1)
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(image.naturalWidth * scale))
    canvas.height = Math.max(1, Math.round(image.naturalHeight * scale))
    const context = canvas.getContext('2d')
    if (!context) return dataUrl
    context.fillStyle = 'white' // Paper: JPEG would turn transparent strokes' ground black.
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    let smaller = ''
    for (const quality of [0.85, 0.7, 0.55, 0.4]) {
      smaller = canvas.toDataURL('image/jpeg', quality)
      if (smaller.length <= targetLength) break
    }
    return smaller.length < dataUrl.length ? smaller : dataUrl
  } catch {
    return dataUrl
  }
}
