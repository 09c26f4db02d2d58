export interface SevdeskTable {
  header: readonly string[]
  /** Each as long as the header. */
  rows: readonly (readonly string[])[]
  /** How many had more or fewer cells, and were brought into line. */
  raggedRows: number
}

const withoutMarks = (text: string) => text.replace(/^\uFEFF+/, '')

/** A quote opens a value that ends before the next cell, or at least in its own line; 15" is a plain text. */
const quotedBefore = (delimiter: string) =>
  new RegExp(`"([^"]*(?:""[^"]*)*)"(?=[${delimiter}\\r\\n]|$)|"([^"\\r\\n]*(?:""[^"\\r\\n]*)*)"`, 'y')

function readRows(text: string, delimiter: string): string[][] {
  const mark = delimiter.replace(/[\\\]^-]/g, '\\$&')
  const quoted = quotedBefore(mark)
  const plain = new RegExp(`[^${mark}\\r\\n]*`, 'y')
  const rows: string[][] = []
  let cells: string[] = []
  let at = 0
  const takeRow = () => {
    if (cells.some((cell) => cell.trim())) rows.push(cells)
    cells = []
  }
  while (at < text.length) {
    quoted.lastIndex = at
    const value = quoted.exec(text)
    if (value) at = quoted.lastIndex
    plain.lastIndex = at
    const rest = plain.exec(text)?.[0] ?? ''
    at += rest.length
    cells.push((value?.[1] ?? value?.[2] ?? '').replaceAll('""', '"') + rest)
    if (text[at] === delimiter) {
      at += 1
      if (at === text.length) cells.push('')
      continue
    }
    at += text.startsWith('\r\n', at) ? 2 : 1
    takeRow()
  }
  takeRow()
  return rows
}

/** Reads an export. A description with a semicolon in it has moved the cells behind it: they go back into the last one. */
export function parseSevdeskCsv(text: unknown, { delimiter = ';' } = {}): SevdeskTable {
  if (typeof text !== 'string') throw new TypeError('parseSevdeskCsv: input must be a string')
  const [first, ...others] = readRows(withoutMarks(text), delimiter)
  if (!first) return { header: [], rows: [], raggedRows: 0 }
  const header = first.map((name) => withoutMarks(name.trim()).trim())
  const { length } = header
  let raggedRows = 0
  const rows = others.map((cells) => {
    if (cells.length === length) return cells
    raggedRows += 1
    return cells.length < length
      ? [...cells, ...Array<string>(length - cells.length).fill('')]
      : [...cells.slice(0, length - 1), cells.slice(length - 1).join(delimiter)]
  })
  return { header, rows, raggedRows }
}
