/*
 * Puts placed pictures, texts and shapes onto the pages of a PDF. The font and each distinct
 * picture are embedded first, then one pass draws the marks in the order of the list, so later
 * ones lie over earlier ones. Places count downward from the upper left, while PDF counts upward,
 * so each branch subtracts from the page height that drawUpright hands over.
 */
import {
  BlendMode,
  LineCapStyle,
  LineJoinStyle,
  type PDFDocument,
  type PDFImage,
  setLineJoin,
} from '@cantoo/pdf-lib'
import { WHITE } from '@/shared/utils/pdfColors'
import { colorOf, embedFont } from './embedContent'
import { ascent, lineHeight, type Mark, markerOpacity, pathOf, type TextMark } from './marks'
import { drawUpright } from './uprightPage'

const isText = (mark: Mark): mark is TextMark => mark.kind === 'text'

/** Draws what somebody has put onto the pages, at its place as they saw it. */
export async function drawMarks(document: PDFDocument, marks: readonly Mark[]): Promise<void> {
  const texts = marks.filter(isText)
  // One font serves all texts, checked against their joined letters, so a sign it lacks fails here
  // before any page has changed. Without texts no font is embedded.
  const font = texts.length ? await embedFont(document, texts.map(({ text }) => text).join('')) : undefined
  /** A signature on fifty pages is stored once. */
  const pictures = new Map<string, PDFImage>()
  for (const mark of marks) {
    if (mark.kind !== 'picture' || pictures.has(mark.url)) continue
    // The start of the data address tells the format; whatever is not PNG is read as JPEG.
    const isPng = mark.url.startsWith('data:image/png')
    pictures.set(mark.url, await (isPng ? document.embedPng(mark.url) : document.embedJpg(mark.url)))
  }
  const draw = (mark: Mark) => {
    const page = document.getPage(mark.page - 1)
    drawUpright(page, (_, pageHeight) => {
      const { x, y, width, height } = mark
      if (mark.kind === 'picture') {
        const picture = pictures.get(mark.url)
        if (picture) page.drawImage(picture, { x, y: pageHeight - y - height, width, height })
      } else if (mark.kind === 'text') {
        for (const [index, line] of mark.text.split('\n').entries()) {
          // With size 10 and y 100 the first baseline lies at 109.32 and the second at 120.81,
          // from the top.
          const baseline = y + mark.size * (ascent + index * lineHeight)
          const look = { size: mark.size, font, color: colorOf(mark.color) }
          // A blank line draws nothing but still counts in `index`, so the gap stays.
          if (line.trim()) page.drawText(line, { x, y: pageHeight - baseline, ...look })
        }
      } else {
        page.pushOperators(setLineJoin(LineJoinStyle.Round))
        const isMarker = mark.kind === 'marker'
        // drawSvgPath flips the vertical axis, so with its origin at the top edge the path can
        // keep coordinates that run downward.
        page.drawSvgPath(pathOf(mark), {
          x: 0,
          y: pageHeight,
          ...(mark.kind === 'cover'
            ? { color: colorOf(WHITE) }
            : {
                borderColor: colorOf(mark.color),
                borderWidth: mark.thickness,
                borderLineCap: LineCapStyle.Round,
                borderOpacity: isMarker ? markerOpacity : 1,
                blendMode: isMarker ? BlendMode.Multiply : undefined,
              }),
        })
      }
    })
  }
  const { length } = document.getPages()
  for (const mark of marks) {
    // A mark beyond the last page is skipped, as getPage would throw for it.
    if (mark.page <= length) draw(mark)
  }
}
