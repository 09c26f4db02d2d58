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
  /** The line that names the columns. The likeliest come first. */
  findHead: (lines: readonly CsvLine[]) => CsvLine | undefined
  countKnown: (head: readonly string[]) => number
}

export interface HeadedTable {
  /** What stands over the names of the columns, such as the department of a crew. */
  above: readonly string[]
  head: readonly string[]
  rows: readonly CsvLine[]
}

/**
 * Finds the lines that name the columns, and what stands below each: lists of a crew have some for every department. Addresses
 * and notes can hold more commas than the table has semicolons: the headings decide what parts the columns.
 */
export function parseHeadedCsv(text: string, { findHead, countKnown }: Headings): HeadedTable[] {
  // "Name;Ufer" may be the title of a list. Names of columns alone begin one, also where more of them follow further down.
  const namesColumns = ({ cells }: CsvLine) => countKnown(cells) * 2 > cells.filter(Boolean).length
  const findFirstHead = (lines: readonly CsvLine[]) => {
    const first = lines.slice(0, mostTitles)
    const others = first.filter((line) => !namesColumns(line))
    return findHead([
      ...first.filter(namesColumns),
      ...others.toSorted((one, other) => countKnown(other.cells) - countKnown(one.cells)),
    ])
  }
  const knownColumns = (separator: string) =>
    countKnown(findFirstHead(parseCsvLines(text, { separator, maxRows: mostTitles }))?.cells ?? [])
  // Commas come last: headings such as "Name, Vorname" hold some.
  const [separator = ','] = [';', '\t', ','].toSorted((one, other) => knownColumns(other) - knownColumns(one))
  const lines = parseCsvLines(text, { separator })
  const first = findFirstHead(lines)
  if (!first) return []
  const isHead = (line: CsvLine) =>
    line === first || (countKnown(line.cells) > 1 && namesColumns(line) && !!findHead([line]))
  const places = lines.flatMap((line, place) =>
    place >= lines.indexOf(first) && isHead(line) ? [place] : [],
  )
  /** "VIDEO VILLAGE", alone below a blank line, belongs to the table that it stands over. */
  const isTitle = (place: number) => {
    const { cells, line } = lines[place] ?? { cells: [], line: 0 }
    return cells.filter(Boolean).length === 1 && line > (lines[place - 1]?.line ?? 0) + 1
  }
  return places.map((place, index) => {
    const next = places[index + 1] ?? lines.length
    return {
      above: lines[place - 1]?.cells ?? [],
      head: lines[place]?.cells ?? [],
      rows: lines.slice(place + 1, next < lines.length && isTitle(next - 1) ? next - 1 : next),
    }
  })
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
