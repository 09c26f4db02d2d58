/*
 * Writes the tables of a PDF into an Excel workbook. For each page the table blocks become rows
 * through readSheetRows, setCell turns their cells into what the library takes, and widthOf
 * measures the columns. Pages without rows get no sheet, and a workbook without sheets gets a note
 * instead.
 */
import writeExcelFile, { type Row } from 'write-excel-file/universal'
import type { PageLayout } from '../layout/blocks'
import { readSheetRows, type SheetCell, type SheetRow } from './sheetCells'

/** The width of columns in letters. */
const narrowest = 6
const widest = 60

function setCell(cell: SheetCell | null): Row[number] {
  if (!cell) return null
  const { text, number, isBold, columns, rows } = cell
  const style = {
    ...(isBold && { fontWeight: 'bold' as const }),
    ...(columns > 1 && { columnSpan: columns }),
    ...(rows > 1 && { rowSpan: rows }),
    ...(text.includes('\n') && { wrap: true }),
    alignVertical: 'top' as const,
  }
  if (number) return { type: Number, value: number.value, format: number.format, ...style }
  // An empty cell is written only where it spans others, as the span would be lost with it.
  return text || columns > 1 || rows > 1 ? { type: String, value: text, ...style } : null
}

/**
 * A longest line of 10 letters gives 12. Cells over several columns don't count, or their text
 * would widen the first one alone.
 */
const widthOf = (rows: readonly SheetRow[], column: number): number =>
  rows.reduce((most, row) => {
    const cell = row[column]
    const lines = cell && cell.columns === 1 ? cell.text.split('\n') : []
    return Math.max(most, ...lines.map(({ length }) => length + 2))
  }, narrowest)

/** The tables of each page on a sheet of its own, with an empty row between them. */
export async function writeWorkbook(
  pages: readonly PageLayout[],
): Promise<{ workbook: Blob; tables: number }> {
  let tables = 0
  const sheets = pages.flatMap(({ blocks }, page) => {
    const rows: SheetRow[] = []
    for (const block of blocks) {
      if (block.kind !== 'table') continue
      tables++
      if (rows.length) rows.push([])
      rows.push(...readSheetRows(block))
    }
    if (!rows.length) return []
    const columnCount = rows.reduce((most, { length }) => Math.max(most, length), 0)
    const columns = Array.from({ length: columnCount }, (_, column) => ({
      width: Math.min(widest, widthOf(rows, column)),
    }))
    // Sheets keep the page's number: if only the third page has tables, its sheet is “Page 3”.
    return [{ sheet: `Page ${page + 1}`, data: rows.map((row) => row.map(setCell)), columns }]
  })
  const info = {
    sheet: 'Info',
    data: [[{ type: String, value: 'No tables detected in this PDF.' }]],
    columns: [{ width: 40 }],
  }
  return { workbook: await writeExcelFile(sheets.length ? sheets : [info]).toBlob(), tables }
}
