/*
 * Draws one stamp, a picture or a framed word, into the content of chosen pages. The picture or
 * font is embedded once before the loop and shared by the pages, while layOutStamp works out the
 * place anew from each page's size.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { colorOf, embedFont, embedImage } from './embedContent'
import { layOutStamp, type StampSettings, stampBaseline, stampPadding } from './stampLayout'
import { drawUpright } from './uprightPage'

/** Puts a word in a frame, or a picture, on one spot of pages, which count from 1. */
export async function drawStamps(
  document: PDFDocument,
  pages: readonly number[],
  { color: hex, image, ...stamp }: StampSettings & { color: string; image: File | null },
): Promise<void> {
  const { mode, text } = stamp
  // Image mode without a file falls back to the text.
  const picture = mode === 'image' && image ? await embedImage(document, image) : null
  const font = picture ? null : await embedFont(document, text, 'bold')
  // Only one of the two is known. The width is measured at font size 1, so the layout can scale
  // it.
  const size = {
    textWidth: font?.widthOfTextAtSize(text, 1),
    aspect: picture ? picture.height / picture.width : undefined,
  }
  const color = colorOf(hex)
  for (const number of pages) {
    const page = document.getPage(number - 1)
    drawUpright(page, (pageWidth, pageHeight) => {
      const { x, y, width, height, fontSize } = layOutStamp(
        stamp,
        { width: pageWidth, height: pageHeight },
        size,
      )
      const bottom = pageHeight - y - height
      if (picture) page.drawImage(picture, { x, y: bottom, width, height })
      // A picture gets no frame or word.
      if (!font) return
      // A border is drawn half on each side of its rectangle, so this is inset by half a line: at
      // font size 20 the line is 2 and the inset 1.
      const line = fontSize * 0.1
      page.drawRectangle({
        x: x + line / 2,
        y: bottom + line / 2,
        width: width - line,
        height: height - line,
        borderColor: color,
        borderWidth: line,
      })
      page.drawText(text, {
        x: x + stampPadding * fontSize,
        y: pageHeight - y - stampBaseline * fontSize,
        size: fontSize,
        font,
        color,
      })
    })
  }
}
