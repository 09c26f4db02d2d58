import { parseCsvLines, sniffHeadSeparator } from '@/shared/utils/io/parseCsv'
import { decimalSignOf } from '@/shared/utils/parseAmount'

export class CsvParseError extends Error {
  override name = 'CsvParseError'
  readonly errors: readonly { row: number; message: string }[]
  constructor(message: string, errors: CsvParseError['errors']) {
    super(message)
    this.errors = errors
  }
}

interface StrictOptions {
  delimiter?: string
  transformHeader?: (name: string) => string
}

export interface StrictCsv {
  headers: string[]
  rows: Record<string, string>[]
}

/** A table in which each row has as many cells as the first one: a cell too many would shift all that follow. */
export function parseCsvStrict(
  text: unknown,
  { delimiter, transformHeader = (name) => name.trim() }: StrictOptions = {},
): StrictCsv {
  if (typeof text !== 'string') throw new TypeError('parseCsvStrict: input must be a string')
  const separator = delimiter || sniffHeadSeparator(text)
  const [head, ...lines] = parseCsvLines(text, { separator })
  const headers = head?.cells.map(transformHeader) ?? []
  const errors = lines.flatMap(({ cells }, index) =>
    cells.length === headers.length
      ? []
      : [{ row: index + 1, message: `expected ${headers.length} fields but found ${cells.length}` }],
  )
  const [first] = errors
  if (first) throw new CsvParseError(`CSV column count mismatch (row ${first.row}): ${first.message}`, errors)
  return {
    headers,
    // Not a literal: a column may have the name of something that every object inherits.
    rows: lines.map(({ cells }) =>
      Object.fromEntries(headers.map((name, index) => [name, cells[index] ?? ''])),
    ),
  }
}

/** Headings of columns that say something, and that are none of the known ones. */
export const unreadColumns = ({ headers, rows }: StrictCsv, known: readonly string[]): string[] =>
  headers.filter((header) => header && !known.includes(header) && rows.some((row) => row[header]))

const groupedBy = { '.': /^[1-9]\d{0,2}(?:\.\d{3})+$/, ',': /^[1-9]\d{0,2}(?:,\d{3})+$/ }

/**
 * The same table with "1200" for the "1.200" of German spreadsheets, and for "1,200" where commas part the cells: either would
 * be read as 1.2. A column that has cents behind this sign stays as it is.
 */
export function parseCsvWithFigures(text: string, columns: readonly string[]): StrictCsv {
  const { headers, rows } = parseCsvStrict(text)
  const sign = sniffHeadSeparator(text) === ',' ? ',' : '.'
  const grouped = columns.filter((column) => decimalSignOf(rows.map((row) => row[column] ?? '')) !== sign)
  const plain = (column: string, cell: string) =>
    grouped.includes(column) && groupedBy[sign].test(cell) ? cell.replaceAll(sign, '') : cell
  return {
    headers,
    rows: rows.map((row) =>
      Object.fromEntries(Object.entries(row).map(([column, cell]) => [column, plain(column, cell)])),
    ),
  }
}

/** Reads "12,50" and "12.50"; whoever writes "1.234,50" has to say which sign parts the cents. */
export function readCsvNumber(value: unknown, field: string): number | null {
  if (value === undefined || value === null) return null
  if (typeof value === 'number') {
    if (Number.isFinite(value)) return value
    throw new Error(`${field}: not a finite number`)
  }
  if (typeof value !== 'string') throw new Error(`${field}: must be a number — got ${typeof value}`)
  // The export writes an apostrophe before what a spreadsheet would take for a formula.
  const text = value.trim().replace(/^'/, '')
  if (!text) return null
  const commas = text.split(',').length - 1
  if (commas > 0 && (commas > 1 || text.includes('.')))
    throw new Error(`${field}: ambiguous decimal separator — got ${JSON.stringify(value)}`)
  const number = Number(text.replace(',', '.'))
  if (Number.isFinite(number)) return number
  throw new Error(`${field}: not a finite number — got ${JSON.stringify(value)}`)
}
