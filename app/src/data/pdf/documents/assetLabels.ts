import type { CanvasRect, Content } from 'pdfmake/interfaces'
import { type AssetLabel, type LabelSheet, labelPages, labelSheets } from '@/data/owned-gear'
import { qrBars } from '@/shared/utils/qrBars'
import { cutToLines } from '../labels/cutToLines'
import { paperPage } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface AssetLabelsData {
  sheet: LabelSheet
  /** How many stickers of the first sheet are gone. */
  start: number
  labels: AssetLabel[]
  /** Whom a finder can ask. */
  owner?: string
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    assetLabels: AssetLabelsData
  }
}

const points = 72 / 25.4
/** Printers are up to 1.5 mm off, and a code needs white around it. */
const edge = 4 * points

/** The generator's own codes have modules of whole points, and so may come out at half the size. */
function drawCode(text: string, codeSize: number): CanvasRect[] {
  const { size, bars } = qrBars(text)
  const unit = codeSize / size
  return bars.map(({ x, y, length }) => ({
    type: 'rect',
    x: x * unit,
    y: y * unit,
    w: length * unit,
    // Rows overlap a little, or readers on screens show white lines between them.
    h: unit * 1.02,
    lineWidth: 0,
    color: '#000000',
  }))
}

function drawLabel(
  { label, x, y }: ReturnType<typeof labelPages>[number][number],
  { sheet, owner = '' }: AssetLabelsData,
  { colors }: Paper,
): Content {
  const size = labelSheets[sheet]
  const codeSize = size.height * points - 2 * edge
  // A label without a code is read from a distance.
  const isLarge = size.width > 80 || !label.url
  const width = size.width * points - 2 * edge - (label.url ? codeSize + edge * 0.75 : 0)
  const line = (text: string | undefined, fontSize: number, lines: number, style: object = {}): Content[] => {
    const cut = cutToLines(text ?? '', width, 'bold' in style ? fontSize * 1.1 : fontSize, lines)
    const longestWord = Math.floor(width / fontSize / 0.7)
    return cut ? [{ text: pdfRuns(cut, {}, longestWord), fontSize, lineHeight: 1.05, ...style }] : []
  }
  return {
    absolutePosition: { x: x * points + edge, y: y * points + edge },
    columnGap: edge * 0.75,
    columns: [
      ...(label.url ? [{ width: codeSize, stack: [{ canvas: drawCode(label.url, codeSize) }] }] : []),
      {
        width,
        stack: [
          ...line(label.title, isLarge ? 13 : 9, 3, { bold: true }),
          ...line(label.subtitle, isLarge ? 9 : 7, isLarge ? 1 : 2, { color: colors.muted }),
          ...line(label.note, isLarge ? 9 : 7, !label.url ? 3 : isLarge ? 2 : 1, { margin: [0, 2, 0, 0] }),
          ...line(owner, isLarge ? 8 : 6.5, isLarge ? 1 : 2, { margin: [0, 2, 0, 0], color: colors.muted }),
        ],
      },
    ],
  }
}

/** Sheets of stickers: each label stands exactly on its own. */
const assetLabels: PdfDocument<AssetLabelsData> = {
  build: (data, paper) => {
    const pages = labelPages(data.sheet, data.labels, data.start)
    return {
      ...paperPage(paper, paper.t('labels.title', 'Labels')),
      pageMargins: 0,
      content: pages.flatMap((placed, index): Content[] => [
        ...(index ? [{ text: '', pageBreak: 'before' as const }] : []),
        ...placed.map((label) => drawLabel(label, data, paper)),
      ]),
    }
  },
}
export default assetLabels
