import { readImage } from '@/data/cloud-storage'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'

/** A stored picture as a JPEG. Without one that can't be read a paper is still worth having. */
export async function printableFile(reference: string, maxEdge: number): Promise<Blob | undefined> {
  try {
    const image = await readImage(reference)
    return image ? await convertToJpeg(image, maxEdge) : undefined
  } catch {
    return undefined
  }
}

/** A picture for papers, as a data address. */
export async function printablePicture(reference: string, maxEdge: number): Promise<string | undefined> {
  const file = await printableFile(reference, maxEdge)
  return file && readBlobAsDataUrl(file)
}
