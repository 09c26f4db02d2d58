import { reportInfo } from '@/shared/services/logger'
import { askPaperWorker, canFindPaper } from './paperWorker'
import type { Quad } from './quad'

interface WarpOptions {
  type?: string
  quality?: number
  /** Where the sheet lies, if that is known, as parts of the photo's width and height. */
  corners?: Quad
}

/** The sheet of paper in a photo, cut out and straightened; the photo itself where none is found. */
export async function detectAndWarpPaper(
  photo: Blob,
  { type = 'image/jpeg', quality = 0.92, corners }: WarpOptions = {},
): Promise<Blob> {
  if (!(photo instanceof Blob) || !canFindPaper()) return photo
  try {
    return (await askPaperWorker((jobs) => jobs.straighten(photo, type, quality, corners))) ?? photo
  } catch (error) {
    reportInfo({ message: 'The photo stays as it is', error, source: 'detectAndWarpPaper' })
    return photo
  }
}

export interface ScannerShot {
  photo: Blob
  /** Where the sheet lay before the camera, as parts of the picture's width and height. */
  corners: Quad | null
}

/** The sheet as it lies in the photo; where that shows none, as it lay before the camera. */
export async function cutPaper({ photo, corners }: ScannerShot): Promise<Blob> {
  const cut = await detectAndWarpPaper(photo)
  return cut === photo && corners ? detectAndWarpPaper(photo, { corners }) : cut
}
