import { reportInfo } from '@/shared/services/logger'
import { askPaperWorker, canFindPaper } from './paperWorker'
import type { Quad } from './quad'

interface WarpOptions {
  type?: string
  quality?: number
  /** Where the sheet lies, if that is known. */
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
