import fontkit from '@cantoo/fontkit'
import {
  clip,
  degrees,
  endPath,
  type PDFDocument,
  type PDFFont,
  type PDFImage,
  popGraphicsState,
  pushGraphicsState,
  rectangle,
  rgb,
} from '@cantoo/pdf-lib'
import bold from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?inline'
import { PdfToolFailure } from '../toolOutput'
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

async function embedFont(document: PDFDocument, text: string): Promise<PDFFont> {
  document.registerFontkit(fontkit)
  const font = await document.embedFont(bold, { subset: true })
  const known = new Set(font.getCharacterSet())
  const missing = [...new Set(text)].filter((sign) => !known.has(sign.codePointAt(0) ?? 0))
  if (missing.length)
    throw new PdfToolFailure('FILE_TYPE_INVALID', 'The font lacks signs', { signs: missing.join(' ') })
  return font
}

async function embedImage(document: PDFDocument, image: File): Promise<PDFImage> {
  const bytes = new Uint8Array(await image.arrayBuffer())
  return bytes[0] === 0x89 ? document.embedPng(bytes) : document.embedJpg(bytes)
}

/** `pages` count from 1. */
export async function drawWatermark(
  document: PDFDocument,
  pages: readonly number[],
  mark: Watermark,
): Promise<void> {
  const { mode, text, color, opacity, rotation } = mark
  const picture = mode === 'image' && mark.image ? await embedImage(document, mark.image) : null
  const font = picture ? null : await embedFont(document, text)
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map(
    (part) => Number.parseInt(part, 16) / 255,
  )
  const rotate = degrees(-rotation)
  const angle = (-rotation * Math.PI) / 180
  for (const number of pages) {
    const page = document.getPage(number - 1)
    drawUpright(page, (pageWidth, pageHeight) => {
      const aspect = picture ? picture.height / picture.width : 0
      for (const { cell, width, height, fontSize } of layOutWatermark(mark, pageWidth, pageHeight, aspect)) {
        const bottom = pageHeight - cell.y - cell.height
        page.pushOperators(
          pushGraphicsState(),
          rectangle(cell.x, bottom, cell.width, cell.height),
          clip(),
          endPath(),
        )
        // Both are turned around their lower left corner, so this finds the one that keeps the middle in place.
        const left = font ? font.widthOfTextAtSize(text, fontSize) / 2 : width / 2
        const down = font ? halfCapital * fontSize : height / 2
        const place = {
          x: cell.x + cell.width / 2 - left * Math.cos(angle) + down * Math.sin(angle),
          y: bottom + cell.height / 2 - left * Math.sin(angle) - down * Math.cos(angle),
          opacity,
          rotate,
        }
        if (font) page.drawText(text, { ...place, font, size: fontSize, color: rgb(red, green, blue) })
        else if (picture) page.drawImage(picture, { ...place, width, height })
        page.pushOperators(popGraphicsState())
      }
    })
  }
}
