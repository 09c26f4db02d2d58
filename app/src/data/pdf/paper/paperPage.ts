import type { Content, Margins, TDocumentDefinitions } from 'pdfmake/interfaces'
import type { Paper } from '../pdfDocument'
import { isLeftBehind } from './isLeftBehind'

export type Orientation = 'portrait' | 'landscape'

export const pageMargins = {
  portrait: [40, 36, 40, 48],
  landscape: [30, 30, 30, 44],
} satisfies Record<Orientation, Margins>

/** The width between the margins of an A4 page, in points. */
export const contentWidth: Record<Orientation, number> = { portrait: 515.28, landscape: 781.89 }

/** Page, font and colour, which all documents share. The title is what the reader's window shows. */
export function paperPage(
  { locale, createdAt, colors }: Paper,
  title: string,
  orientation: Orientation = 'portrait',
): Omit<TDocumentDefinitions, 'content'> {
  return {
    pageSize: 'A4',
    pageOrientation: orientation,
    pageMargins: pageMargins[orientation],
    info: { title, creationDate: new Date(createdAt) },
    language: locale,
    pageBreakBefore: isLeftBehind,
    defaultStyle: { font: 'Ubuntu', fontSize: 9, color: colors.text },
  }
}

export const rule = (
  lineColor: string,
  lineWidth: number,
  margin: Margins,
  width = contentWidth.portrait,
): Content => ({
  canvas: [{ type: 'line', x1: 0, y1: 0, x2: width, y2: 0, lineWidth, lineColor }],
  margin,
})
