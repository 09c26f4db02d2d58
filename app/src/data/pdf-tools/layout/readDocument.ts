/*
 * Opens the PDF, lays out one page after the other and collects the layouts, with each page closed
 * before the next is loaded. A document in which no page has text of its own, beyond a few letters
 * on a scan, ends in a failure.
 */
import { withTextsFlat } from '../draw/withTextsFlat'
import { openPdfium, type Pdfium } from '../pdfium/openPdfium'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'
import type { PageLayout } from './blocks'
import { layOut } from './layOut'
import type { PageFacts } from './letters'
import { readPage } from './readPage'

/** With fewer letters a page is the picture of one, with a stamp or a number on it. */
const fewestLetters = 50

/**
 * Both must hold: a page with 20 letters and no large picture is still text.
 */
const isScan = ({ letters, turned, pictures, width, height }: PageFacts): boolean =>
  letters.length + turned.flat().length < fewestLetters &&
  pictures.some(({ left, top, right, bottom }) => (right - left) * (bottom - top) > width * height * 0.6)

/** Every page's paragraphs and tables. `use` looks at a page while it is open. */
export async function readDocument(
  file: File,
  progress: ReportProgress,
  use?: (layout: PageLayout, page: number, pdfium: Pdfium) => Promise<void> | void,
): Promise<PageLayout[]> {
  const pdfium = await openPdfium(await withTextsFlat(file))
  const pages: PageLayout[] = []
  let hasText = false
  for (let index = 0; index < pdfium.pageCount; index++) {
    const page = pdfium.engine.FPDF_LoadPage(pdfium.document, index)
    if (!page) throw new PdfToolFailure('PDF_MALFORMED', `Page ${index + 1} is damaged`, { file: file.name })
    const facts = readPage(pdfium, page)
    // `turned` has one entry for each direction, so any turned text counts here.
    hasText ||= facts.letters.length + facts.turned.length > 0 && !isScan(facts)
    const layout = layOut(facts)
    // Awaited before the page is closed, because `page` is of no use afterwards.
    await use?.(layout, page, pdfium)
    pdfium.engine.FPDF_ClosePage(page)
    pages.push(layout)
    // Reports end at 80, not at 100.
    progress(((index + 1) / pdfium.pageCount) * 80)
  }
  pdfium.close()
  // Known only after the last page: `use` has seen all of them by then.
  if (!hasText) throw new PdfToolFailure('NO_TEXT', 'No page holds text', { file: file.name })
  return pages
}
