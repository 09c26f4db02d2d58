import { type CellObject, read, type WorkBook, type WorkSheet } from '@e965/xlsx'
import { PdfToolFailure } from '../../toolOutput'
import type { Converted } from '../converter'
import { LossCounter } from '../losses'
import { type CellWriting, cellText, currentWriting } from './cellText'
import { readObjects, type SheetObjects } from './readObjects'
import { setSheets } from './setSheets'
import type { Sheet, SheetCell, SheetRow } from './sheet'

/** Some sheets are formatted down to their millionth row. */
const rowLimit = 20_000
/** A small file can repeat one long text in thousands of cells, and never come to an end. */
const letterLimit = 30_000_000
/** No program writes more into one cell. */
const cellLimit = 32_767

function openWorkbook(bytes: Uint8Array): WorkBook {
  try {
    return read(bytes, {
      type: 'array',
      dense: true,
      cellStyles: true, // Without styles the library doesn't say what is hidden.
      cellNF: true,
      cellHTML: false,
      sheetStubs: true,
      sheetRows: rowLimit + 1, // Not every file says how many rows it has.
      raw: true, // "1.234,50" of a web page would become 1.2345.
    })
  } catch (error) {
    if (error instanceof Error && /password|encrypt/i.test(error.message))
      throw new PdfToolFailure('FILE_LOCKED', 'It has a password')
    throw error
  }
}

function readRows(sheet: WorkSheet, writing: CellWriting, counter: LossCounter): SheetRow[] {
  const lines: readonly (readonly (CellObject | undefined)[] | undefined)[] = sheet['!data'] ?? []
  const rows: SheetRow[] = []
  let letters = 0
  for (const [index, line] of lines.slice(0, rowLimit).entries()) {
    if (!line || sheet['!rows']?.[index]?.hidden) continue
    const cells = new Map<number, SheetCell>()
    // Only cells that are there: a line may be formatted as far as the 16,000th column.
    line.forEach((cell, column) => {
      if (!cell || sheet['!cols']?.[column]?.hidden) return
      // The library calls some of them empty, and gives them a 0.
      if (cell.f && (cell.v === undefined || cell.t === 'z')) {
        counter.losses.unsolvedCells = (counter.losses.unsolvedCells ?? 0) + 1
        return
      }
      const text = cellText(cell, writing)
      if (text.length > cellLimit) throw new Error('A cell holds more than it can')
      letters += text.length
      if (letters > letterLimit) throw new PdfToolFailure('FILE_TOO_LARGE', 'Holds more text than fits')
      if (text.trim()) cells.set(column, { text, isNumber: cell.t === 'n' || /^[-+]?\d[\d.,]*$/.test(text) })
    })
    if (cells.size) rows.push({ number: index + 1, cells })
  }
  const isCut = lines.length > rowLimit || (sheet['!fullref'] && sheet['!fullref'] !== sheet['!ref'])
  if (isCut) counter.losses.rowLimit = rowLimit
  return rows
}

/** Any other XML would come out as an empty table. */
function refuseOtherXml(bytes: Uint8Array): void {
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 4000)).replaceAll('\0', '')
  if (/^\W*<\?xml/i.test(start) && !/<html|schemas-microsoft-com:office:spreadsheet/i.test(start))
    throw new PdfToolFailure('OTHER_KIND', 'No workbook', { kind: 'xml' })
}

/** The sheets of a workbook, in its own order, as tables. */
export async function readWorkbook(
  bytes: Uint8Array,
  { name: fileName }: { name: string },
  progress: (done: number) => void,
): Promise<Converted> {
  refuseOtherXml(bytes)
  const counter = new LossCounter()
  // First, as it also keeps out what unpacks to more than fits.
  const objects = readObjects(bytes)
  const book = openWorkbook(bytes)
  progress(0.6)
  const writing = currentWriting(Boolean(book.Workbook?.WBProps?.date1904))
  const sheets = book.SheetNames.flatMap((name, index): Sheet[] => {
    if (book.Workbook?.Sheets?.[index]?.Hidden) return []
    const found: Partial<SheetObjects> = objects[index] ?? {}
    const { texts = [], pictures = 0, charts = [], lostCharts = 0, edges = {} } = found
    if (pictures) counter.add('picture', pictures)
    if (lostCharts) counter.add('chart', lostCharts)
    const notes = texts.filter((text) => text.trim())
    const sheet = book.Sheets[name]
    const around = { name, notes, charts, edges }
    if (!sheet) return [{ ...around, rows: [], isUnreadable: true }]
    // A chart with a sheet of its own, of which nothing else is known.
    if (sheet['!type'] === 'chart') return charts.length ? [{ ...around, rows: [] }] : []
    return [{ ...around, rows: readRows(sheet, writing, counter) }]
  })
  return { ...(await setSheets(sheets, fileName)), losses: counter.losses }
}
