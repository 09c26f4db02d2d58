/*
 * Collects what a workbook holds besides its cells: texts of shapes, pictures, charts, and heads
 * and feet. `readObjects` looks at the first byte and takes one of two ways, through the XML parts
 * of a zip package or through the binary records of an old workbook. Both give one entry for each
 * sheet, hidden ones too, in the workbook's order, as `readWorkbook` matches them to its sheets by
 * index. Any other kind of file gives an empty list.
 */
import { CFB } from '@e965/xlsx'
import { childOf, elementsNamed } from '@/shared/utils/parseXml'
import type { Chart } from '../charts/chart'
import { findChart } from '../charts/readChart'
import { openPackage } from '../openPackage'
import { readTheme } from '../slides/colors'
import { type PageEdges, readEdges } from './pageEdges'

/** What lies above the cells of a sheet. */
export interface SheetObjects {
  /** What text boxes and shapes say. */
  texts: string[]
  pictures: number
  charts: Chart[]
  /** How many charts can't be drawn. */
  lostCharts: number
  edges: PageEdges
}

/**
 * A function and not a constant, as `readFromRecords` fills the arrays and edges in place: sheets
 * must not share them.
 */
const none = (): SheetObjects => ({ texts: [], pictures: 0, charts: [], lostCharts: 0, edges: {} })

/**
 * Follows relations from the package to the workbook, from there to each sheet and on to its
 * drawing. A sheet without a drawing still gives an entry with its edges, so that the order holds.
 */
function readFromPackage(bytes: Uint8Array): SheetObjects[] {
  const files = openPackage(bytes)
  const book = files.related('', 'officeDocument') ?? ''
  const root = book.endsWith('.xml') ? files.xml(book) : null // Binary ones don't say where they lie.
  const relations = files.relations(book)
  const theme = files.related(book, 'theme')
  const source = { theme: readTheme(theme ? files.xml(theme) : null), parents: [] }
  return (root ? elementsNamed('sheet', root) : []).map(({ attributes }) => {
    const part = relations.get(attributes['r:id'] ?? '')?.target
    const drawing = part && files.related(part, 'drawing')
    const edges = readEdges((part && files.bytes(part)) || new Uint8Array())
    const shapes = drawing && files.xml(drawing)
    if (!shapes) return { ...none(), edges }
    const texts = elementsNamed('txBody', shapes).map((body) =>
      elementsNamed('p', body)
        .map((paragraph) =>
          elementsNamed('t', paragraph)
            .map(({ text }) => text)
            .join(''),
        )
        .join('\n'),
    )
    const frames = elementsNamed('graphicFrame', shapes).filter((frame) => childOf(frame, 'graphic'))
    // Frames whose chart can't be found or read drop out here, and the difference is the loss:
    // three frames with two charts make `lostCharts` 1.
    const charts = frames.flatMap((frame) => {
      const reference = elementsNamed('chart', frame)[0]
      return (reference && findChart(files, drawing, reference, source)) ?? []
    })
    return {
      texts,
      pictures: elementsNamed('pic', shapes).length,
      charts,
      lostCharts: frames.length - charts.length,
      edges,
    }
  })
}

const records = { head: 0x14, foot: 0x15, begin: 0x809, sheet: 0x85, object: 0x5d, text: 0x1b6, more: 0x3c }
const objects = { chart: 5, picture: 8, comment: 0x19 }

/** Reads a text's length, whether its letters are wide, and then these. */
function readText(record: Uint8Array): string {
  // The first two bytes, the length, are passed over, as the end of the record already bounds the
  // text. An empty record gives ''.
  const isWide = ((record[2] ?? 0) & 1) === 1
  return new TextDecoder(isWide ? 'utf-16le' : 'latin1').decode(record.subarray(3))
}

/** Old workbooks are one row of records, each with its kind and length. */
function readFromRecords(bytes: Uint8Array): SheetObjects[] {
  const container = CFB.read(bytes, { type: 'array' })
  const entry = CFB.find(container, '/Workbook')
  if (!entry) return []
  // A copy with a buffer of its own, so that places in `view` and in `content` are the same.
  const content = Uint8Array.from(entry.content as ArrayLike<number>)
  const view = new DataView(content.buffer)
  const sheets: SheetObjects[] = []
  // Where in the stream each sheet begins. The list of sheets comes first and names these places;
  // a beginning that isn't among them, as of a chart inside a sheet, leaves the current sheet as
  // it is.
  const starts = new Map<number, SheetObjects>()
  let sheet = none()
  let object = 0
  let missing = 0
  for (let place = 0; place + 4 <= content.length; ) {
    const kind = view.getUint16(place, true)
    const length = view.getUint16(place + 2, true)
    const start = place + 4
    // A record that is cut off ends the reading, and what was found until then is kept.
    if (start + length > content.length) break
    if (kind === records.sheet) {
      const found = none()
      sheets.push(found)
      starts.set(view.getUint32(start, true), found)
    } else if (kind === records.begin) sheet = starts.get(place) ?? sheet
    else if (kind === records.head) sheet.edges.head ??= readText(content.subarray(start, start + length))
    else if (kind === records.foot) sheet.edges.foot ??= readText(content.subarray(start, start + length))
    else if (kind === records.object && length >= 6) {
      // Remembered for the text record that follows, which doesn't say itself whether it belongs
      // to a comment.
      object = view.getUint16(start + 4, true)
      if (object === objects.picture) sheet.pictures++
      if (object === objects.chart) sheet.lostCharts++
    } else if (kind === records.text && length >= 12) {
      // The number of letters still to come in the records after this one. With 0, for comments,
      // these are skipped.
      missing = object === objects.comment ? 0 : view.getUint16(start + 10, true)
      if (missing) sheet.texts.push('')
    } else if (kind === records.more && missing > 0 && length > 1) {
      // Each further record says anew whether its letters are wide. `missing` counts letters, not
      // bytes: after "Hello" it falls from 5 to 0, and a next record, which holds formatting, is
      // no longer taken for text.
      const isWide = content[start] === 1
      const letters = content.subarray(start + 1, start + length)
      const text = new TextDecoder(isWide ? 'utf-16le' : 'latin1').decode(letters).slice(0, missing)
      missing -= text.length
      sheet.texts.push((sheet.texts.pop() ?? '') + text)
    }
    place = start + length
  }
  return sheets
}

/** What lies above the cells of each sheet, in the workbook's order. */
export function readObjects(bytes: Uint8Array): SheetObjects[] {
  if (bytes[0] === 0x50) return readFromPackage(bytes)
  return bytes[0] === 0xd0 ? readFromRecords(bytes) : []
}
