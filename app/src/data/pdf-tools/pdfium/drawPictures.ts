import { workSideBySide } from '@/shared/utils/workSideBySide'
import { PdfToolFailure } from '../toolOutput'
import { encodePixels } from './encodePixels'
import { findSmallestType } from './findSmallestType'
import { openPdfium } from './openPdfium'
import type { PictureReply, PictureRequest } from './pictures.worker'

type Take = (page: number, picture: Uint8Array<ArrayBuffer>) => void

/** The fewest pages for which an engine of its own is worth its start. */
const fewestPages = 8
const mostWorkers = 4
/** Each worker holds the file. */
const largestFile = 50_000_000

/** Pages count from 1. */
export async function drawPictures(
  { file, pages, scale, type, quality }: PictureRequest,
  take: Take,
): Promise<void> {
  const pdfium = await openPdfium(file)
  /** A new one for each page would cost more time than its pixels. */
  const canvases: OffscreenCanvas[] = []
  // While one page is drawn, the browser packs another.
  await workSideBySide(pages, 2, async (number) => {
    const canvas = canvases.pop() ?? new OffscreenCanvas(1, 1)
    const picture = pdfium.withPage(number - 1, (page) =>
      pdfium.withPixels(page, scale, (pixels) =>
        encodePixels(pixels, type === 'smallest' ? findSmallestType(pixels) : type, quality, canvas),
      ),
    )
    take(number, await picture)
    canvases.push(canvas)
  })
}

const drawInWorker = (request: PictureRequest, take: Take): Promise<void> =>
  new Promise<void>((resolve, reject) => {
    const worker = new Worker(new URL('./pictures.worker.ts', import.meta.url), { type: 'module' })
    const end = (settle: () => void) => {
      worker.terminate()
      settle()
    }
    worker.onmessage = ({ data }: MessageEvent<PictureReply>) => {
      if ('picture' in data) take(data.page, data.picture)
      else if ('failure' in data) {
        const { code, message, details } = data.failure
        end(() => reject(new PdfToolFailure(code, message, details)))
      } else end(resolve)
    }
    worker.onerror = ({ message }) => end(() => reject(new Error(message)))
    worker.postMessage(request)
  })

/** `drawPictures` of many pages, by several engines at once. */
export async function drawManyPictures(request: PictureRequest, take: Take): Promise<void> {
  const { file, pages } = request
  const count = Math.min(
    mostWorkers,
    navigator.hardwareConcurrency - 1,
    Math.floor(pages.length / fewestPages),
  )
  if (count < 2 || file.size > largestFile) return drawPictures(request, take)
  await Promise.all(
    Array.from({ length: count }, (_, lane) =>
      drawInWorker({ ...request, pages: pages.filter((_, index) => index % count === lane) }, take),
    ),
  )
}
