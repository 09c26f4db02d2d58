import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'

/** Sharp at 6 cm on paper, and small enough to travel with the settings. */
const maxWidth = 720
const maxHeight = 320

/** A logo as papers print it: PNG, which keeps its ground transparent. Null where this browser can't read the file. */
export async function prepareLogo(file: Blob): Promise<string | null> {
  try {
    const image = new Image()
    image.src = await readBlobAsDataUrl(file)
    await image.decode()
    // Drawings without a size of their own have none here.
    const width = image.naturalWidth || maxWidth
    const height = image.naturalHeight || maxHeight
    const scale = Math.min(maxWidth / width, maxHeight / height, 1)
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * scale))
    canvas.height = Math.max(1, Math.round(height * scale))
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    return canvas.toDataURL('image/png')
  } catch {
    return null // The caller says that the picture can't be read.
  }
}
