import { type PDFDocument, type PDFPage, TextRenderingMode } from '@cantoo/pdf-lib'
import type { ReadWord } from '@/data/scanner/reading/readWords'
import { embedFont } from '../draw/embedContent'
import { drawUpright } from '../draw/uprightPage'

/** Lays the words over their picture, unseen: they can be searched, marked and copied. */
export async function writeHiddenText(
  document: PDFDocument,
  pages: readonly { page: PDFPage; words: readonly ReadWord[] }[],
): Promise<void> {
  const font = await embedFont(document, '')
  const known = new Set(font.getCharacterSet())
  for (const { page, words } of pages) {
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
  }
}
