import { csvUnescapeText } from '../security/csvEscape'

/** Tab, semicolon or comma: whichever splits this text most. */
export function sniffCsvSeparator(text: string): string {
  const count = (separator: string) => text.split(separator).length - 1
  const tabs = count('\t')
  const commas = count(',')
  const semicolons = count(';')
  if (tabs > commas && tabs >= semicolons) return '\t'
  return semicolons > commas && semicolons > tabs ? ';' : ','
}

/** The same for a table whose first line names its columns: addresses and notes may hold more commas than it has semicolons. */
export const sniffHeadSeparator = (text: string): string =>
  sniffCsvSeparator(text.trimStart().split('\n', 1)[0] ?? '')

interface CsvOptions {
  separator?: string
  maxRows?: number
}

/** The rows of a CSV text with their cells, blank rows left out. */
export const parseCsv = (text: string, options?: CsvOptions): string[][] =>
  parseCsvLines(text, options).map(({ cells }) => cells)

export type CsvLine = ReturnType<typeof parseCsvLines>[number]

/** Titles such as "Crew list", or "sep=;", stand above the headings. */
const mostTitles = 10

interface Headings {
  /** The line that names the columns, among the first ones. Those with most known columns come first. */
  findHead: (lines: readonly CsvLine[]) => CsvLine | undefined
  countKnown: (head: readonly string[]) => number
}

/**
 * Finds the line that names the columns, and what stands below it; undefined without one. Addresses and notes can hold more
 * commas than the table has semicolons: the headings decide what parts the columns.
 */
export function parseHeadedCsv(
  text: string,
  { findHead, countKnown }: Headings,
): { head: readonly string[]; rows: CsvLine[] } | undefined {
  // "Name;Ufer" may be the title of a list.
  const findHeadIn = (lines: readonly CsvLine[]) =>
    findHead(
      lines.slice(0, mostTitles).toSorted((one, other) => countKnown(other.cells) - countKnown(one.cells)),
    )
  const knownColumns = (separator: string) =>
    countKnown(findHeadIn(parseCsvLines(text, { separator, maxRows: mostTitles }))?.cells ?? [])
  // Commas come last: headings such as "Name, Vorname" hold some.
  const [separator = ','] = [';', '\t', ','].toSorted((one, other) => knownColumns(other) - knownColumns(one))
  const lines = parseCsvLines(text, { separator })
  const head = findHeadIn(lines)
  return head && { head: head.cells, rows: lines.slice(lines.indexOf(head) + 1) }
}

/**
 * The rows of a CSV text, each with the line where it begins, from 1. Quoted cells may hold separators and
 * line breaks; a quote that is never closed, as in 15" Monitor, is a plain character.
 */
export function parseCsvLines(
  text: string,
  { separator = sniffCsvSeparator(text), maxRows = Number.POSITIVE_INFINITY }: CsvOptions = {},
): { line: number; cells: string[] }[] {
  const quoted = new RegExp(
    `[^\\S\\t\\r\\n]*"([^"]*(?:""[^"]*)*)"[^\\S\\t\\r\\n]*(?=${separator}|\\r?\\n|$)`,
    'y',
  )
  const plain = new RegExp(`[^${separator}\\n]*`, 'y')
  const rows: { line: number; cells: string[] }[] = []
  let cells: string[] = []
  let line = 1
  let next = 1
  let position = text.startsWith('\uFEFF') ? 1 : 0
  while (position <= text.length && rows.length < maxRows) {
    quoted.lastIndex = plain.lastIndex = position
    const match = quoted.exec(text)
    if (match) {
      const cell = match[1] ?? ''
      cells.push(clean(cell.replaceAll('""', '"')))
      if (cell.includes('\n')) next += cell.split('\n').length - 1
      position = quoted.lastIndex
    } else {
      cells.push(clean(plain.exec(text)?.[0] ?? ''))
      position = plain.lastIndex
    }
    if (text.startsWith('\r\n', position)) position += 1
    if (text[position] !== separator) {
      if (cells.some((cell) => cell !== '')) rows.push({ line, cells })
      cells = []
      next += 1
      line = next
    }
    position += 1
  }
  return rows
}

/** Some programs write ="0171…", so that a spreadsheet keeps the zero in front. */
const clean = (cell: string) => csvUnescapeText(cell.trim().replace(/^="(.*)"$/s, '$1'))
