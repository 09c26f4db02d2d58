import { readImage } from '@/data/cloud-storage'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { dataUrlOf } from '@/shared/utils/io/dataUrlOf'

/** A stored picture as the data address of a JPEG. Without one that can't be read a paper is still worth having. */
export async function printablePicture(reference: string, maxEdge: number): Promise<string | undefined> {
  try {
    const image = await readImage(reference)
    return image ? await dataUrlOf(await convertToJpeg(image, maxEdge)) : undefined
  } catch {
    return undefined
  }
}
