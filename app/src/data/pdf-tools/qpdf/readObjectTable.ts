/*
 * Finds where the objects of a PDF stand without reading them. It starts from the place named at
 * the end of the file and follows `Prev` from each table to the one before, whether its rows are
 * plain text or packed into a stream. All tables fill the same map, newest first, so the order of
 * reading decides which place holds. Where a table is damaged, encrypted or of a mixed kind it
 * throws instead of guessing.
 */
import {
  decodePDFRawStream,
  PDFArray,
  PDFDict,
  PDFName,
  PDFNumber,
  type PDFObject,
  PDFRawStream,
} from '@cantoo/pdf-lib'

/** Where an object begins: in the file, or packed with others into a stream of this number. */
export type Place = { offset: number } | { stream: number }

const name = PDFName.of
const latin = new TextDecoder('latin1')
const rowLength = 20

/**
 * A number that is only referred to counts as absent, since `get` follows no reference.
 */
const numberOf = (dict: PDFDict, key: string) => {
  const found = dict.get(name(key))
  return found instanceof PDFNumber ? found.asNumber() : undefined
}
const numbersOf = (dict: PDFDict, key: string) => {
  const found = dict.get(name(key))
  return found instanceof PDFArray ? found.asArray().map((part) => Number(String(part))) : undefined
}

/** Rows are mostly stored as what has changed from the row above. */
function unpackRows(stream: PDFRawStream): Uint8Array {
  const packed = decodePDFRawStream(stream).decode()
  const parameters = stream.dict.get(name('DecodeParms'))
  if (!(parameters instanceof PDFDict) || (numberOf(parameters, 'Predictor') ?? 1) < 10) return packed
  const columns = numberOf(parameters, 'Columns') ?? 1
  // Each packed row has one byte in front that tells its kind: 15 bytes with 4 columns make 3
  // rows, or 12 bytes.
  const rows = new Uint8Array(Math.floor(packed.length / (columns + 1)) * columns)
  for (let from = 0, to = 0; to < rows.length; ) {
    const kind = packed[from++]
    if (kind !== 0 && kind !== 2) throw new Error('The table of objects is packed in another way')
    // The array keeps sums within a byte, as the format wants: 250 above and a change of 10 give
    // 4. The first row has nothing above it.
    for (let column = 0; column < columns; column++, from++, to++)
      rows[to] = (packed[from] ?? 0) + (kind === 2 && to >= columns ? (rows[to - columns] ?? 0) : 0)
  }
  return rows
}

/** Where each object of a file stands, by its number. Throws where that doesn't follow from the file's own tables. */
export function readObjectTable(
  bytes: Uint8Array,
  parseAt: (offset: number) => PDFObject,
  readObject: (offset: number) => PDFObject,
) {
  const textAt = (offset: number, length: number) => latin.decode(bytes.subarray(offset, offset + length))
  // Null stands for a freed object. It is noted too, or an older table would bring the object
  // back.
  const places = new Map<number, Place | null>()
  const note = (number: number, place: Place | null) => {
    if (!places.has(number)) places.set(number, place) // The newest table comes first.
  }

  /** Answers what stands behind the rows. */
  const readPlain = (offset: number): PDFObject => {
    let at = offset + 'xref'.length
    for (;;) {
      const head = /^\s*(?:(\d+)\s+(\d+)\s*|trailer)/.exec(textAt(at, 40))
      if (!head) throw new Error('The table of objects is damaged')
      at += head[0].length
      if (head[1] === undefined) return parseAt(at)
      const first = Number(head[1])
      const count = Number(head[2])
      // A row is ten digits of offset, a space, five digits, a space, the kind at 17 and two signs
      // of line end.
      const rows = textAt(at, count * rowLength)
      for (let row = 0; row < count; row++) {
        const start = row * rowLength
        const kind = rows[start + 17]
        if (kind !== 'n' && kind !== 'f') throw new Error('The table of objects is damaged')
        note(first + row, kind === 'n' ? { offset: Number(rows.slice(start, start + 10)) } : null)
      }
      at += count * rowLength
    }
  }
  const readPacked = (offset: number): PDFObject => {
    const stream = readObject(offset)
    const widths = stream instanceof PDFRawStream && numbersOf(stream.dict, 'W')
    if (!widths) throw new Error('There is no table of objects')
    const { dict } = stream
    const rows = unpackRows(stream)
    let at = 0
    // The highest byte comes first: 1 and 44 give 300. A width of 0 gives 0 and moves nothing.
    const next = (width = 0) => {
      let value = 0
      for (const end = at + width; at < end; at++) value = value * 256 + (rows[at] ?? 0)
      return value
    }
    // Pairs of a first number and a count: [0, 1, 5, 2] covers the objects 0, 5 and 6.
    const sections = numbersOf(dict, 'Index') ?? [0, numberOf(dict, 'Size') ?? 0]
    for (let section = 0; section < sections.length; section += 2) {
      for (let row = 0; row < (sections[section + 1] ?? 0) && at < rows.length; row++) {
        // Without a column for the kind, every row is a plain offset.
        const kind = widths[0] ? next(widths[0]) : 1
        const place = next(widths[1])
        // Not needed here, but it has to be passed to reach the next row.
        next(widths[2])
        const number = (sections[section] ?? 0) + row
        note(number, kind === 1 ? { offset: place } : kind === 2 ? { stream: place } : null)
      }
    }
    return dict
  }

  const last = /startxref\s+(\d+)\s+%%EOF\s*$/.exec(textAt(Math.max(0, bytes.length - 1000), 1000))
  if (!last) throw new Error('The end of the file is missing')
  const newest = Number(last[1])
  let trailer: PDFDict | undefined
  const seen = new Set<number>()
  for (let offset: number | undefined = newest; offset !== undefined; ) {
    const dict: PDFObject = textAt(offset, 4) === 'xref' ? readPlain(offset) : readPacked(offset)
    // The last one means that some objects stand in a second table.
    if (
      !(dict instanceof PDFDict) ||
      seen.has(offset) ||
      dict.has(name('Encrypt')) ||
      dict.has(name('XRefStm'))
    )
      throw new Error('The tables of objects can’t be read as they are')
    // A `Prev` that leads back to a table already read throws above, so the loop ends.
    seen.add(offset)
    trailer ??= dict
    offset = numberOf(dict, 'Prev')
  }
  if (!trailer) throw new Error('There is no table of objects')
  return { places, newest, trailer }
}
