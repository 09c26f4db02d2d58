import { degrees, type PDFDocument, type PDFPage, TextRenderingMode } from '@cantoo/pdf-lib'
import type { ReadPicture } from '@/data/scanner/reading/readWords'
import { embedFont } from '../draw/embedContent'
import { drawUpright } from '../draw/uprightPage'

/** Lays the words over their picture, unseen: they can be searched, marked and copied. */
export async function writeHiddenText(
  document: PDFDocument,
  pages: readonly ({ page: PDFPage } & ReadPicture)[],
): Promise<void> {
  const font = await embedFont(document, '')
  const known = new Set(font.getCharacterSet())
  for (const { page, words, turns } of pages) {
    const { angle } = page.getRotation()
    // Words run as on their picture, which may lie on its side: the page itself stays as it is.
    page.setRotation(degrees((angle + turns * 90) % 360))
    drawUpright(page, (width, height) => {
      for (const word of words) {
        const text = [...word.text].filter((sign) => known.has(sign.codePointAt(0) ?? 0)).join('')
        if (!text.trim()) continue
        page.drawText(`${text} `, {
          x: word.x * width,
          y: height - (word.y + word.height) * height,
          size: Math.max(1, (word.width * width) / font.widthOfTextAtSize(text, 1)),
          font,
          renderMode: TextRenderingMode.Invisible,
        })
      }
    })
    page.setRotation(degrees(angle))
  }
}
