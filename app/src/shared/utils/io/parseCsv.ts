import { csvUnescapeText } from '../security/csvEscape'

/** Tab, semicolon or comma: whichever splits this text most. */
export function sniffCsvSeparator(text: string): string {
  const count = (separator: string) => text.split(separator).length - 1
  const [tabs, commas, semicolons] = [count('\t'), count(','), count(';')]
  if (tabs > commas && tabs >= semicolons) return '\t'
  return semicolons > commas && semicolons > tabs ? ';' : ','
}

/**
 * The rows of a CSV text with their cells, blank rows left out. Quoted cells may hold separators and line
 * breaks; a quote that is never closed, as in 15" Monitor, is a plain character.
 */
export function parseCsv(
  text: string,
  { separator = sniffCsvSeparator(text), maxRows = Number.POSITIVE_INFINITY } = {},
): string[][] {
  const quoted = new RegExp(
    `[^\\S\\t\\r\\n]*"([^"]*(?:""[^"]*)*)"[^\\S\\t\\r\\n]*(?=${separator}|\\r?\\n|$)`,
    'y',
  )
  const plain = new RegExp(`[^${separator}\\n]*`, 'y')
  const rows: string[][] = []
  let row: string[] = []
  let position = text.startsWith('\uFEFF') ? 1 : 0
  while (position <= text.length && rows.length < maxRows) {
    quoted.lastIndex = plain.lastIndex = position
    const match = quoted.exec(text)
    if (match) {
      row.push(clean((match[1] ?? '').replaceAll('""', '"')))
      position = quoted.lastIndex
    } else {
      row.push(clean(plain.exec(text)?.[0] ?? ''))
      position = plain.lastIndex
    }
    if (text.startsWith('\r\n', position)) position += 1
    if (text[position] !== separator) {
      if (row.some((cell) => cell !== '')) rows.push(row)
      row = []
    }
    position += 1
  }
  return rows
}

const clean = (cell: string) => csvUnescapeText(cell.trim())
