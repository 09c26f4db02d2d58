import type { MediaAsset } from '@/data/records/shots'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { generateId } from '@/shared/utils/generateId'

interface PictureLimits {
  maxBytes?: number
  /** Pixels of the longer side. */
  maxEdge?: number
}

/** Keeps a picture as a file on this device; records hold the reference that it answers. Throws on what is no picture. */
export const savePicture = async (file: Blob, limits?: PictureLimits): Promise<string> =>
  imageStorageService.saveImage(await compressImageToWebp(file, limits))

/** Keeps pictures as frames of a storyboard, and says how many could not be read. */
export async function saveFrames(files: readonly File[]): Promise<{ frames: MediaAsset[]; failed: number }> {
  const frames: MediaAsset[] = []
  // One after the other: a phone would run out of memory with twenty photos at once.
  for (const file of files)
    try {
      const url = await savePicture(file, { maxEdge: 1280, maxBytes: 300_000 })
      frames.push({ id: generateId(), url, type: 'image', name: file.name })
    } catch {
      // It is counted, and the others go on.
    }
  return { frames, failed: files.length - frames.length }
}
