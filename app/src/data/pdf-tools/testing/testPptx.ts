/*
 * Builds small PowerPoint packages in memory, from slides that shape and slide put together as
 * XML. Words and attributes go in unescaped.
 */
import { strToU8, zipSync } from 'fflate'
import { relations } from './testDocx'

const text = (words: string) => `<p:txBody><a:bodyPr/><a:p><a:r><a:t>${words}</a:t></a:r></a:p></p:txBody>`
/**
 * Lengths are in EMU, 12700 to a point: the frame stands 20 points from the left and the top and
 * measures 400 by 100.
 */
export const frame =
  '<p:spPr><a:xfrm><a:off x="254000" y="254000"/><a:ext cx="5080000" cy="1270000"/></a:xfrm></p:spPr>'
/**
 * Pass an empty string as properties for a shape without a place of its own.
 */
export const shape = (words: string, properties = frame) => `<p:sp>${properties}${text(words)}</p:sp>`
export const slide = (shapes: string, attributes = '') =>
  `<p:sld xmlns:p="p" xmlns:a="a" ${attributes}><p:cSld><p:spTree>${shapes}</p:spTree></p:cSld></p:sld>`

/** In the order of its files, the presentation shows the last slide first. */
export function makePresentation(slides: readonly string[], layout = slide('')): File {
  const ids = slides.map((_, index) => `r${index}`)
  // Three slides get the ids r0, r1 and r2, listed as r2, r1, r0. A reader that goes by file names
  // instead of this list gets the wrong order.
  const files: Record<string, string> = {
    '[Content_Types].xml':
      '<Types><Override ContentType="application/x.presentationml.presentation.main+xml"/></Types>',
    '_rels/.rels': relations(['r1', 'officeDocument', 'ppt/presentation.xml']),
    'ppt/presentation.xml': `<p:presentation xmlns:p="p" xmlns:r="r"><p:sldIdLst>${ids
      .toReversed()
      .map((id) => `<p:sldId r:id="${id}"/>`)
      .join('')}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': relations(
      ...ids.map((id, index): [string, string, string] => [id, 'slide', `slides/slide${index}.xml`]),
    ),
    'ppt/layout.xml': layout,
  }
  for (const [index, xml] of slides.entries()) {
    files[`ppt/slides/slide${index}.xml`] = xml
    // Each slide has the same layout; the path is relative to ppt/slides and so leads to
    // ppt/layout.xml.
    files[`ppt/slides/_rels/slide${index}.xml.rels`] = relations(['l', 'slideLayout', '../layout.xml'])
  }
  const packed = zipSync(Object.fromEntries(Object.entries(files).map(([path, xml]) => [path, strToU8(xml)])))
  return new File([packed as Uint8Array<ArrayBuffer>], 'Moodboard.pptx')
}
