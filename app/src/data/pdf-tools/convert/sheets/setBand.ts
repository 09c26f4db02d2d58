import type { Content as Node, TableCell } from 'pdfmake/interfaces'
import { measureText } from '../flow/measureText'
import type { Band } from './fitBands'
import { bodySize, border, headerSize, padding } from './measures'

const headerFill = '#3366B3'
const stripe = '#F2F7FF'
const lineColor = '#B3B3B3'

/** A head of more lines would leave no room below it. */
const tallestHead = 12

/** How many columns a text takes, over the empty ones to its right. */
function countColumns({ columns, rows }: Band, rowIndex: number, place: number, needed: number): number {
  const cells = rows[rowIndex]?.cells
  let width = columns[place]?.width ?? 0
  let count = 1
  for (let next = columns[place + count]; next && width < needed; next = columns[place + count]) {
    if (cells?.has(next.column)) break
    width += next.width + 2 * padding + border
    count++
  }
  return count
}

/** Text that needs no second line is neither cut into words nor kept from breaking: a long table is set sooner. */
const fitsLine = (text: string, width: number, size: number) =>
  !text.includes('\n') && measureText(text, size) <= width

function setRow(band: Band, rowIndex: number): TableCell[] {
  const isHead = rowIndex === 0
  const fontSize = isHead ? headerSize : bodySize
  const line: TableCell[] = []
  while (line.length < band.columns.length) {
    const place = line.length
    const cell = band.rows[rowIndex]?.cells.get(band.columns[place]?.column ?? -1)
    if (!cell) {
      line.push('')
      continue
    }
    const { text, isNumber } = cell
    const isOneLine = fitsLine(text, band.columns[place]?.width ?? 0, fontSize)
    const count =
      isOneLine || isNumber || text.includes('\n')
        ? 1
        : countColumns(band, rowIndex, place, measureText(text, fontSize) + 0.5)
    line.push({
      text,
      ...(isOneLine && { noWrap: true }),
      ...(isHead && { fontSize, color: 'white' }),
      ...(isNumber && { alignment: 'right' }),
      ...(count > 1 && { colSpan: count }),
    })
    for (let covered = 1; covered < count; covered++) line.push('')
  }
  return line
}

/** `isFurther`: on pages of its own, with the columns that found no room before. */
export function setBand(band: Band, isFurther: boolean): Node {
  const { columns, rows } = band
  const headLines = columns.map(
    ({ column, width }) => measureText(rows[0]?.cells.get(column)?.text ?? '', headerSize) / width,
  )
  // Only what stands in the first row is a head for all pages.
  const isRepeated = rows[0]?.number === 1 && rows.length > 1 && Math.max(...headLines) < tallestHead
  const body = rows.map((_, rowIndex) => setRow(band, rowIndex))
  const isTall = (cell: TableCell) => typeof cell === 'object' && 'text' in cell && !('noWrap' in cell)
  return {
    ...(isFurther && { pageBreak: 'before' }),
    fontSize: bodySize,
    table: {
      widths: columns.map(({ width }) => width),
      body,
      headerRows: isRepeated ? 1 : 0,
      dontBreakRows: body.some((row, index) => index > 0 && row.some(isTall)),
    },
    layout: {
      hLineWidth: () => border,
      vLineWidth: () => border,
      hLineColor: () => lineColor,
      vLineColor: () => lineColor,
      paddingLeft: () => padding,
      paddingRight: () => padding,
      paddingTop: () => padding,
      paddingBottom: () => padding,
      fillColor: (rowIndex: number) =>
        rowIndex === 0 ? headerFill : (rows[rowIndex]?.number ?? 0) % 2 ? stripe : null,
    },
  }
}
