/*
 * Builds a stamp as PDF operators and leaves it to the caller to place them. The name gives both
 * the word and, through the table, the color; a name outside the table gives undefined. The
 * content calls its font F, so the caller must list the returned font under that name.
 */
import type { PDFDocument, PDFFont } from '@cantoo/pdf-lib'
import { embedFont } from './embedContent'

const red = '0.72 0.11 0.11'
const blue = '0.11 0.31 0.47'

/** The stamps that each viewer knows by name, and their colors. */
const stamps: Readonly<Record<string, string>> = {
  Approved: blue,
  AsIs: blue,
  Confidential: red,
  Departmental: blue,
  Draft: blue,
  Experimental: blue,
  Expired: red,
  Final: blue,
  ForComment: blue,
  ForPublicRelease: blue,
  NotApproved: red,
  NotForPublicRelease: red,
  Sold: red,
  TopSecret: red,
}

/** A framed word, such as "NOT APPROVED", within `box`: left, bottom, right and top. */
export async function drawStamp(
  document: PDFDocument,
  stamp: string,
  box: readonly number[],
): Promise<{ content: string; font: PDFFont } | undefined> {
  const color = Object.hasOwn(stamps, stamp) ? stamps[stamp] : undefined
  if (!color) return undefined
  const [left = 0, bottom = 0, right = 0, top = 0] = box
  const width = right - left
  const height = top - bottom
  // Splits where a small letter meets a capital: "AsIs" becomes "AS IS".
  const text = stamp.replace(/(?<=[a-z])(?=[A-Z])/g, ' ').toUpperCase()
  const font = await embedFont(document, text, 'bold')
  // The smaller of two limits, by height and by width. A box 160 by 40 allows 24 by height, and a
  // long word lowers that.
  const size = Math.min(height * 0.6, (width * 0.86) / font.widthOfTextAtSize(text, 1))
  const line = Math.min(width, height) / 16
  const x = left + (width - font.widthOfTextAtSize(text, size)) / 2
  const y = bottom + height / 2 - size * 0.35
  // Inset by a full line: at height 40 the line is 2.5, and the stroke starts 1.25 from the edge.
  const frame = `${left + line} ${bottom + line} ${width - 2 * line} ${height - 2 * line} re`
  const content = [
    `${color} RG ${color} rg ${line} w 1 j ${frame} S`,
    `BT /F ${size} Tf 1 0 0 1 ${x} ${y} Tm ${font.encodeText(text)} Tj ET`,
  ].join('\n')
  return { content, font }
}
