/*
 * Draws pages in a worker: a request comes in, each finished picture goes out in a message of its
 * own, and a last message tells either that all is done or why it failed.
 */
import { type PdfToolError, PdfToolFailure } from '../toolOutput'
import { drawPictures } from './drawPictures'

export interface PictureRequest {
  file: File
  pages: readonly number[]
  scale: number
  /** "smallest": JPEG or PNG, as suits each page. */
  type: string
  quality: number
}

export type PictureReply =
  { page: number; picture: Uint8Array<ArrayBuffer> } | { failure: PdfToolError } | { isDone: true }

const post = (reply: PictureReply, transfer: Transferable[] = []) => self.postMessage(reply, { transfer })

// Failures travel as plain data, since an error's class is lost between threads.
self.onmessage = ({ data }: MessageEvent<PictureRequest>) =>
  void drawPictures(data, (page, picture) => post({ page, picture }, [picture.buffer])).then(
    () => post({ isDone: true }),
    (error: unknown) =>
      post({
        failure:
          error instanceof PdfToolFailure ? error.reason : { code: 'WORKER_FAILED', message: String(error) },
      }),
  )
