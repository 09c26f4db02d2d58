import type { PDFDocumentProxy } from 'pdfjs-dist'
import { pdfLoader } from '@/shared/services/pdfLoader'
import { createCanvas, encodeCanvas } from '../paper/canvasTools'

/** The width of the picture, as large as the photo of a page. */
const readingWidth = 1400

/** Opens a PDF from outside, which may run nothing. Whoever asks for it ends the task. */
export async function openPaper(file: Blob) {
  const { getDocument } = await pdfLoader()
  return getDocument({
    data: new Uint8Array(await file.arrayBuffer()),
    verbosity: 0,
    enableXfa: false,
    isEvalSupported: false,
    useSystemFonts: false,
  })
}

export async function drawPage(document: PDFDocumentProxy, pageNumber: number): Promise<Blob> {
  const page = await document.getPage(pageNumber)
  const viewport = page.getViewport({ scale: readingWidth / page.getViewport({ scale: 1 }).width })
  const canvas = createCanvas(Math.round(viewport.width), Math.round(viewport.height))
  if (!canvas) throw new Error('This browser offers no drawing surface')
  // Frames of a hidden window never come; pages for printing don't wait for any.
  const intent = globalThis.document?.hidden ? 'print' : 'display'
  await page.render({ canvas: canvas as HTMLCanvasElement, viewport, intent }).promise
  page.cleanup()
  return encodeCanvas(canvas, 'image/jpeg', 0.9)
}

/** The pages of a PDF as pictures, for places that keep photos. */
export async function drawPdfPages(file: Blob): Promise<Blob[]> {
  const task = await openPaper(file)
  try {
    const document = await task.promise
    const pages: Blob[] = []
    while (pages.length < document.numPages) pages.push(await drawPage(document, pages.length + 1))
    return pages
  } finally {
    await task.destroy()
  }
}
