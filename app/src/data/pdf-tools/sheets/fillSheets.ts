/*
 * Chooses one grid and one direction of the paper for the whole document, then fills sheet after
 * sheet from the top left. `layOnSheets` supplies the pages and puts the new sheets in their
 * place; this code only works out where each page goes.
 */
import { type PDFDocument, rgb } from '@cantoo/pdf-lib'
import { layOnSheets, type SeenPage } from './layOnSheets'

export interface Grid {
  columns: number
  rows: number
}

interface Sheets {
  /** All that may be used; the one that leaves pages largest counts. */
  grids: readonly Grid[]
  /** The paper's size in points; it is turned where that leaves pages larger. */
  paper: readonly [number, number]
  hasFrames: boolean
}

const margin = 18
const gap = 10

const scaleIn = ({ width, height }: SeenPage, cellWidth: number, cellHeight: number) =>
  Math.min(cellWidth / width, cellHeight / height)

/** Several pages on each sheet, in reading order. */
export function fillSheets(document: PDFDocument, { grids, paper, hasFrames }: Sheets): Promise<void> {
  return layOnSheets(document, (pages) => {
    const [first] = pages
    if (!first) return
    const [short, long] = paper
    // Tries each grid on upright and turned paper, measured by the first page. Two columns and one
    // row for A4 (595 by 842) give a scale of about 0.46 upright and 0.66 turned, so the paper is
    // turned.
    const layouts = grids.flatMap(({ columns, rows }) =>
      [
        [short, long],
        [long, short],
      ].map(([width = 0, height = 0]) => {
        const cellWidth = (width - 2 * margin - (columns - 1) * gap) / columns
        const cellHeight = (height - 2 * margin - (rows - 1) * gap) / rows
        const scale = scaleIn(first, cellWidth, cellHeight)
        return { columns, rows, width, height, cellWidth, cellHeight, scale }
      }),
    )
    // On a tie the earlier layout stays, so the order of `grids` matters.
    const best = layouts.reduce((a, b) => (b.scale > a.scale ? b : a))
    const { columns, rows, width, height, cellWidth, cellHeight } = best
    const perSheet = columns * rows
    for (let start = 0; start < pages.length; start += perSheet) {
      const sheet = document.addPage([width, height])
      for (const [index, page] of pages.slice(start, start + perSheet).entries()) {
        // Pages may differ in size, so each gets its own scale within the common cell.
        const scale = scaleIn(page, cellWidth, cellHeight)
        const wide = page.width * scale
        const high = page.height * scale
        const x = margin + (index % columns) * (cellWidth + gap) + (cellWidth - wide) / 2
        // PDF heights count from the bottom, so rows are taken off the top; `y` then centres the
        // page in its cell.
        const top = height - margin - Math.floor(index / columns) * (cellHeight + gap)
        const y = top - cellHeight + (cellHeight - high) / 2
        page.draw(sheet, x, y, scale)
        if (hasFrames) {
          sheet.drawRectangle({
            x,
            y,
            width: wide,
            height: high,
            borderWidth: 0.5,
            borderColor: rgb(0.6, 0.6, 0.6),
          })
        }
      }
    }
  })
}
