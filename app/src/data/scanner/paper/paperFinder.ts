import { askPaperWorker, canFindPaper } from './paperWorker'
import type { Quad } from './quad'

const photoWidth = 800

/** Gets ready to find paper: the first time this takes a second or two. */
export async function startPaperFinder(): Promise<void> {
  if (!canFindPaper()) throw new Error('This browser can’t look at pictures beside the page')
  await askPaperWorker((jobs) => jobs.start())
}

/** The corners of the sheet in what a video shows now, looked at in this size. */
export async function findPaperInFrame(
  video: HTMLVideoElement,
  width: number,
  height: number,
): Promise<Quad | null> {
  try {
    const { transfer } = await import('comlink')
    const frame = await createImageBitmap(video, { resizeWidth: width, resizeHeight: height })
    return await askPaperWorker((jobs) => jobs.findPaper(transfer(frame, [frame])))
  } catch {
    return null // The next frame follows at once.
  }
}

/** The corners of the sheet in a photo, in shares of its width and height; null where there is none. */
export async function findPaperInPhoto(photo: Blob): Promise<Quad | null> {
  const { transfer } = await import('comlink')
  const picture = await createImageBitmap(photo, { resizeWidth: photoWidth })
  const { width, height } = picture
  const quad = await askPaperWorker((jobs) => jobs.findPaper(transfer(picture, [picture])))
  return quad && (quad.map(({ x, y }) => ({ x: x / width, y: y / height })) as Quad)
}
