import type { MediaAsset } from '@/data/records/shots'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { generateId } from '@/shared/utils/generateId'

interface PictureLimits {
  maxBytes?: number
  /** Most pixels of the longer side. */
  maxEdge?: number
}

/** Keeps a picture as a file on this device; records hold the reference that it answers. Throws on what is no picture. */
export const savePicture = async (file: Blob, limits?: PictureLimits): Promise<string> =>
  imageStorageService.saveImage(await compressImageToWebp(file, limits))

const isDiskFull = (error: unknown) => error instanceof DOMException && error.name === 'QuotaExceededError'

/**
 * Keeps pictures one after the other, since a phone would run out of memory with twenty photos at once, and hands each
 * on as soon as it is on the disk. Answers how many were not saved.
 */
export async function savePictures(
  files: readonly File[],
  onSaved: (url: string, file: File) => void,
  { signal, ...limits }: PictureLimits & { signal?: AbortSignal } = {},
): Promise<number> {
  let saved = 0
  for (const [index, file] of files.entries()) {
    if (signal?.aborted) return index - saved
    try {
      onSaved(await savePicture(file, limits), file)
      saved += 1
    } catch (error) {
      if (isDiskFull(error)) break // On a full disk the remaining pictures would fail too, each after a while.
    }
  }
  return files.length - saved
}

/** Keeps pictures as frames of a storyboard, and says how many could not be read. */
export async function saveFrames(files: readonly File[]): Promise<{ frames: MediaAsset[]; failed: number }> {
  const frames: MediaAsset[] = []
  const failed = await savePictures(
    files,
    (url, { name }) => frames.push({ id: generateId(), url, type: 'image', name }),
    { maxEdge: 1280, maxBytes: 300_000 },
  )
  return { frames, failed }
}
