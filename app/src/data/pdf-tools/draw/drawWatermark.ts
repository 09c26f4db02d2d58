/*
 * Repeats a word or picture over chosen pages, in cells that layOutWatermark works out from each
 * page's size. Picture or font is embedded once and shared. Each cell is drawn within its own
 * saved graphics state and clipped to its borders, with the mark turned around the middle of the
 * cell.
 */
import {
  clip,
  degrees,
  endPath,
  type PDFDocument,
  popGraphicsState,
  pushGraphicsState,
  rectangle,
} from '@cantoo/pdf-lib'
import { colorOf, embedFont, embedImage } from './embedContent'
import { drawUpright } from './uprightPage'
import { layOutWatermark, type WatermarkSettings } from './watermarkLayout'

interface Watermark extends WatermarkSettings {
  color: string
  opacity: number
  rotation: number
  image: File | null
}

/** Half the height of capitals: so their middle is the middle of the mark. */
const halfCapital = 0.347

/** `pages` count from 1. */
export async function drawWatermark(
  document: PDFDocument,
  pages: readonly number[],
  mark: Watermark,
): Promise<void> {
  const { mode, text, color, opacity, rotation } = mark
  const picture = mode === 'image' && mark.image ? await embedImage(document, mark.image) : null
  const font = picture ? null : await embedFont(document, text, 'bold')
  // Positive angles turn counterclockwise in PDF, so the sign is changed to make a positive
  // rotation turn clockwise.
  const rotate = degrees(-rotation)
  const angle = (-rotation * Math.PI) / 180
  for (const number of pages) {
    const page = document.getPage(number - 1)
    drawUpright(page, (pageWidth, pageHeight) => {
      const aspect = picture ? picture.height / picture.width : 0
      for (const { cell, width, height, fontSize } of layOutWatermark(mark, pageWidth, pageHeight, aspect)) {
        const bottom = pageHeight - cell.y - cell.height
        // A clip can only shrink until the state is restored; without the push and pop, the second
        // cell would be cut to its overlap with the first.
        page.pushOperators(
          pushGraphicsState(),
          rectangle(cell.x, bottom, cell.width, cell.height),
          clip(),
          endPath(),
        )
        // Texts and pictures turn around their lower left corner: this is the one that keeps the middle in place.
        const left = font ? font.widthOfTextAtSize(text, fontSize) / 2 : width / 2
        const down = font ? halfCapital * fontSize : height / 2
        // At rotation 0 this is the middle less `left` and `down`. At 90 the cosine is 0 and the
        // sine -1, so the start lies `down` left of the middle and `left` above it, and the text
        // runs downward.
        const place = {
          x: cell.x + cell.width / 2 - left * Math.cos(angle) + down * Math.sin(angle),
          y: bottom + cell.height / 2 - left * Math.sin(angle) - down * Math.cos(angle),
          opacity,
          rotate,
        }
        if (font) page.drawText(text, { ...place, font, size: fontSize, color: colorOf(color) })
        else if (picture) page.drawImage(picture, { ...place, width, height })
        page.pushOperators(popGraphicsState())
      }
    })
  }
}
