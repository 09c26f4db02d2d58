/*
 * Supplies fonts, pictures and colors to the code that draws on pages. Each call of embedFont
 * embeds a font anew, so a caller with many pages should call it once and share the result.
 */
import fontkit from '@cantoo/fontkit'
import { type PDFDocument, type PDFFont, type PDFImage, rgb } from '@cantoo/pdf-lib'
import regular from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'
import bold from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?inline'
import { PdfToolFailure } from '../toolOutput'

/** The font of marks on pages. Fails by the signs that it lacks, before anything is drawn. */
export async function embedFont(
  document: PDFDocument,
  text: string,
  weight: 'regular' | 'bold' = 'regular',
): Promise<PDFFont> {
  // pdf-lib cannot embed a font file before fontkit is registered.
  document.registerFontkit(fontkit)
  const font = await document.embedFont(weight === 'bold' ? bold : regular, { subset: true })
  const known = new Set(font.getCharacterSet())
  // Spreading the set splits by code points, so an emoji counts as one sign. Line breaks are
  // spared, as they are never drawn.
  const missing = [...new Set(text)].filter((sign) => sign !== '\n' && !known.has(sign.codePointAt(0) ?? 0))
  if (missing.length)
    throw new PdfToolFailure('FILE_TYPE_INVALID', 'The font lacks signs', { signs: missing.join(' ') })
  return font
}

/** A JPEG or PNG. */
export async function embedImage(document: PDFDocument, image: Blob): Promise<PDFImage> {
  const bytes = new Uint8Array(await image.arrayBuffer())
  // A PNG begins with byte 0x89; all else is taken for a JPEG.
  return bytes[0] === 0x89 ? document.embedPng(bytes) : document.embedJpg(bytes)
}

/** "#1f7a4d" as PDFs write it. */
export function colorOf(hex: string) {
  // "#1f7a4d" gives 31, 122 and 77, each divided by 255. Missing pairs count as 0.
  const [red = 0, green = 0, blue = 0] = (hex.match(/[\da-f]{2}/gi) ?? []).map(
    (part) => Number.parseInt(part, 16) / 255,
  )
  return rgb(red, green, blue)
}
