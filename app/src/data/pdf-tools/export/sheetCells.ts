/*
 * Turns a table block into rows of sheet cells with text, spans and, where one can be read, a
 * number. Cells are first flattened to text, then columns that mostly begin with a number of
 * pieces are split in two. Numbers are read last, column by column, because the decimal sign and
 * the unit are judged from a whole column. The row arrays stay equally long throughout, with null
 * where no cell starts.
 */
import { decimalSignOf } from '@/shared/utils/parseAmount'
import { type Cell, type TableBlock, textOf } from '../layout/blocks'
import { type CellNumber, findUnits, readCellValue } from './readCellValue'

export interface SheetCell {
  text: string
  number: CellNumber | null
  isBold: boolean
  columns: number
  rows: number
}

export type SheetRow = (SheetCell | null)[]

/**
 * Matches the "2× " of "2× Tarn K6". Something has to follow, so a bare "2×" is not split.
 */
const count = /^(\d+\s?[×x])\s+(?=\S)/
/** So many cells begin with a number of pieces: it gets a column of its own, and can be added up. */
const share = 0.8

const readCell = ({ texts, columns, rows }: Cell): SheetCell => ({
  text: texts
    .map((text) =>
      [text.label?.text, textOf(text)]
        .filter(Boolean)
        .join(' ')
        .replace(/\s*\t\s*/g, ' '),
    )
    .join('\n'),
  number: null,
  isBold: texts.length > 0 && texts.every(({ parts }) => parts.every(({ look }) => look.bold)),
  columns,
  rows,
})

/** "2× Tarn K6" are a number and a thing. */
function partCounts(rows: readonly SheetRow[], column: number): SheetRow[] {
  const cells = rows.flatMap((row) => (row[column]?.text && row[column].columns === 1 ? [row[column]] : []))
  const counted = cells.filter(({ text }) => count.test(text))
  // The 1 taken off leaves room for a heading: of 10 filled cells 7 must have a count, of 5 cells
  // 3.
  if (!counted.length || counted.length < cells.length * share - 1) return [...rows]
  // Every row gets one more entry at this column, even where it has no count, or the columns after
  // it would shift against each other. A cell that spans several columns grows by one instead of
  // being split.
  return rows.map((row) => {
    const cell = row[column]
    const [found, number = ''] = (cell?.columns === 1 && count.exec(cell.text)) || []
    const empty = { text: '', number: null, isBold: false, columns: 1, rows: cell?.rows ?? 1 }
    const parts = !cell
      ? [cell ?? null, null]
      : cell.columns > 1
        ? [{ ...cell, columns: cell.columns + 1 }, null]
        : [
            { ...empty, text: number },
            { ...cell, text: cell.text.slice(found?.length ?? 0) },
          ]
    return [...row.slice(0, column), ...parts, ...row.slice(column + 1)]
  })
}

/** A table's cells, with numbers where they are some. One column writes its decimals in one way. */
export function readSheetRows({ rows: source, widths }: TableBlock): SheetRow[] {
  let rows = source.map((row): SheetRow => row.map((cell) => cell && readCell(cell)))
  // From right to left, as a split moves the columns behind it but not those still to come.
  for (let column = widths.length - 1; column >= 0; column--) rows = partCounts(rows, column)
  const texts = (column: number) => rows.flatMap((row) => row[column]?.text ?? [])
  const digits = (list: readonly string[]) =>
    decimalSignOf(
      list.filter((text) => /^\D{0,4}\d[\d.,]*\D{0,4}$/.test(text) && !/^\d+\.\d+\.\d*$/.test(text)),
    )
  const columnCount = rows[0]?.length ?? 0
  // Used for columns that don't show their own decimal sign.
  const whole = digits(rows.flat().flatMap((cell) => cell?.text ?? []))
  for (let column = 0; column < columnCount; column++) {
    const sign = digits(texts(column)) ?? whole
    const units = findUnits(texts(column).filter((text) => /\d/.test(text)))
    for (const row of rows) {
      const cell = row[column]
      if (!cell) continue
      const [unit = ''] = units?.exec(cell.text) ?? []
      const number = readCellValue(cell.text.slice(0, cell.text.length - unit.length), sign)
      // The unit moves from the text into the format: "10 Tage" is read as 10 with the format 0"
      // Tage", so it can be added up and still looks the same.
      cell.number = number && unit ? { ...number, format: `${number.format}"${unit}"` } : number
    }
  }
  return rows
}
