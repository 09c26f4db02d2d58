import { convertToJpeg } from '@/shared/services/imageProcessor'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'

/** A chosen picture as PDFs can hold it, and its height by its width. */
export async function readPicture(file: File): Promise<{ url: string; aspect: number }> {
  // Photos are drawn anew: PDFs ignore how a phone was held.
  const url = await readBlobAsDataUrl(file.type === 'image/png' ? file : await convertToJpeg(file))
  const image = new Image()
  image.src = url
  await image.decode()
  return { url, aspect: image.naturalHeight / image.naturalWidth }
}
