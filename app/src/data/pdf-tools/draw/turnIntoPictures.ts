import { type PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { listAttachments } from '../attachments/attachments'
import { encodePixels } from '../pdfium/encodePixels'
import { openPdfium } from '../pdfium/openPdfium'
import { savePdf } from '../qpdf/structure'
import { uprightMatrix, uprightSize } from './uprightPage'

const dotsPerInch = 200
const quality = 0.9

/** What a page needs to be one. All else may still tell what was taken out. */
const kept = new Set(
  ['Type', 'Parent', 'MediaBox', 'CropBox', 'Rotate', 'UserUnit'].map((key) => PDFName.of(key)),
)

/**
 * Makes pages, which count from 1, pictures of what people see of them: what is covered or lies outside is then gone
 * from the file, and so are their links and whatever was attached.
 */
export async function turnIntoPictures(document: PDFDocument, pages: Iterable<number>): Promise<void> {
  const { context, catalog } = document
  const pdfium = await openPdfium(new File([(await savePdf(document)).slice()], 'file.pdf'))
  for (const number of pages) {
    const pixels = pdfium.withPage(number - 1, (open) => pdfium.draw(open, dotsPerInch / 72))
    const picture = await document.embedJpg(await encodePixels(pixels, 'image/jpeg', quality))
    const page = document.getPage(number - 1)
    const { width, height } = uprightSize(page)
    const place = `${uprightMatrix(page).join(' ')} cm ${width} 0 0 ${height} 0 0 cm`
    const content = context.register(context.stream(`q ${place} /Picture Do Q`))
    const { node } = page
    for (const key of node.keys()) {
      if (!kept.has(key)) node.delete(key)
    }
    node.set(PDFName.Resources, context.obj({ XObject: { Picture: picture.ref } }))
    node.set(PDFName.Contents, content)
  }
  pdfium.close()
  // The words for screen readers repeat what stood on the pages.
  for (const key of ['StructTreeRoot', 'MarkInfo']) catalog.delete(PDFName.of(key))
  // So does the data of e-invoices.
  for (const attachment of listAttachments(document)) attachment.remove()
}
