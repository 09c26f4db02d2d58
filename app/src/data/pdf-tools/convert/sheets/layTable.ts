import { findAsianFamilies, hasUsualSigns } from '../../../pdf/pdfText'
import { measureText } from '../flow/measureText'
import type { Band } from './fitBands'
import {
  asianLineHeight,
  bodySize,
  border,
  headerSize,
  lineHeight,
  margin,
  padding,
  page,
  tableTop,
} from './measures'
import type { SheetRow } from './sheet'
import { wrapText } from './wrapText'

export interface PlacedCell {
  lines: readonly string[]
  /** From the left edge of the page to the left border of the cell. */
  left: number
  /** The width between the cell's paddings. */
  width: number
  isNumber?: boolean
}

interface PlacedRow {
  cells: readonly PlacedCell[]
  /** The number of lines in the tallest cell. */
  lineCount: number
  lineHeight: number
  size: number
  isHead: boolean
  isStriped: boolean
}

/** A row, or as many of its lines as find room on a page. */
export interface RowPart {
  row: PlacedRow
  from: number
  to: number
}

/** The part of a table that stands on one page. */
export interface TablePage {
  parts: readonly RowPart[]
  height: number
}

/** A head of more lines would leave no room below it. */
const tallestHead = 12
const room = page.height - tableTop - margin
const extra = 2 * padding + border

export const heightOf = ({ row, from, to }: RowPart): number => (to - from) * row.lineHeight + extra

function placeRow({ columns }: Band, { cells, number }: SheetRow, isHead: boolean): PlacedRow {
  const size = isHead ? headerSize : bodySize
  const placed: PlacedCell[] = []
  let left = margin
  for (let place = 0; place < columns.length; ) {
    let width = columns[place]?.width ?? 0
    const { text = '', isNumber } = cells.get(columns[place++]?.column ?? -1) ?? {}
    const needed = measureText(text, size)
    const isOneLine = needed <= width && !text.includes('\n')
    // A long text runs on over the empty cells to its right.
    if (!isOneLine && !isNumber && !text.includes('\n')) {
      for (let next = columns[place]; next && width < needed + 0.5; next = columns[place]) {
        if (cells.has(next.column)) break
        width += next.width + extra
        place++
      }
    }
    placed.push({ lines: isOneLine ? [text.trim()] : wrapText(text, width, size), left, width, isNumber })
    left += width + extra
  }
  const lineCount = Math.max(...placed.map(({ lines }) => lines.length))
  const isAsian = placed.some(({ lines }) =>
    lines.some((line) => !hasUsualSigns(line) && findAsianFamilies(line).length > 0),
  )
  return {
    cells: placed,
    lineCount,
    lineHeight: size * (isAsian ? asianLineHeight : lineHeight),
    size,
    isHead,
    isStriped: !isHead && number % 2 === 1,
  }
}

/** Breaks a table into pages, between its rows. Only a row that is taller than a page is broken too. */
export function layTable(band: Band): TablePage[] {
  const rows = band.rows.map((row, index) => placeRow(band, row, index === 0))
  const [first] = rows
  // Only what stands in the first row is a head for all pages.
  const isRepeated = band.rows[0]?.number === 1 && rows.length > 1 && (first?.lineCount ?? 0) < tallestHead
  const head: RowPart[] = isRepeated && first ? [{ row: first, from: 0, to: first.lineCount }] : []
  const start = head.reduce((sum, part) => sum + heightOf(part), border)
  const linesWithin = (height: number, row: PlacedRow) => Math.floor((height - extra) / row.lineHeight + 1e-6)

  const pages = [{ parts: [...head], height: start }]
  for (const row of rows.slice(head.length)) {
    for (let from = 0; from < row.lineCount; ) {
      const last = pages.at(-1)
      const free = linesWithin(room - (last?.height ?? room), row)
      const left = row.lineCount - from
      if (!last || free < 1 || (free < left && left <= linesWithin(room - start, row))) {
        pages.push({ parts: [...head], height: start })
        continue
      }
      const part = { row, from, to: from + Math.min(free, left) }
      last.parts.push(part)
      last.height += heightOf(part)
      from = part.to
    }
  }
  return pages
}
