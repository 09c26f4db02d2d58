import type { PDFDocumentProxy } from 'pdfjs-dist'
import { pdfLoader } from '@/shared/services/pdfLoader'
import { atOnce } from '@/shared/utils/inSlices'
import type { ParsedScript } from './parsedScript'
import { isPageMark, type PrintedLine, parseLinesInSteps } from './parsePrintedScript'
import {
  isFarBelow,
  leftEdgeOf,
  letterWidth,
  lineHeight,
  type Piece,
  type Row,
  separateSpeakers,
  wordsOf,
} from './printedRows'
import { readSceneHeading } from './sceneHeading'
import { lineIndent } from './scriptLines'

const pagesBetweenReports = 12

/** Stars at the right margin mark the lines that a new version has changed. */
const changeMark = /^\*+$/

export type OnPages = (done: number, total: number) => void

/** The scenes of a printed script. Fails with "PDF_NO_TEXT" for a scan without a text layer. */
export const readScriptPdf = async (bytes: ArrayBuffer, onProgress?: OnPages): Promise<ParsedScript> =>
  atOnce(parseLinesInSteps(await readPrintedLines(bytes, onProgress)))

/** The lines of a script with their columns, their empty lines and their place on the page. */
async function readPrintedLines(bytes: ArrayBuffer, onProgress?: OnPages): Promise<PrintedLine[]> {
  const { getDocument } = await pdfLoader()
  const task = getDocument({ data: new Uint8Array(bytes), verbosity: 0 })
  try {
    const document = await task.promise
    const pages: Row[][] = []
    const { numPages } = document
    for (let number = 1; number <= numPages; number++) {
      pages.push(await readRows(document, number))
      if (number % pagesBetweenReports === 0) onProgress?.(number, numPages)
    }
    if (!pages.some((rows) => rows.length)) throw new Error('PDF_NO_TEXT')
    return layOutPages(withoutHeaders(pages))
  } finally {
    await task.destroy()
  }
}

async function readRows(document: PDFDocumentProxy, number: number): Promise<Row[]> {
  const page = await document.getPage(number)
  const { items } = await page.getTextContent()
  const rows: { y: number; pieces: Piece[] }[] = []
  for (const item of items) {
    if (!('str' in item) || !item.str.trim()) continue
    const [, , , , x, y] = item.transform as [number, number, number, number, number, number]
    const row = rows.findLast((entry) => Math.abs(entry.y - y) < lineHeight / 3)
    if (row) row.pieces.push(...piecesOf(item.str, x, item.width))
    else rows.push({ y, pieces: piecesOf(item.str, x, item.width) })
  }
  page.cleanup()
  for (const { pieces } of rows) {
    pieces.sort((first, second) => first.x - second.x)
    if (changeMark.test(pieces.at(-1)?.text ?? '')) pieces.pop()
  }
  return rows.filter(({ pieces }) => pieces.length).sort((first, second) => second.y - first.y)
}

/** Some programs set a whole line with its columns in one go. */
const piecesOf = (line: string, x: number, width: number): Piece[] =>
  [...line.matchAll(/\S+(?:\s{1,2}\S+)*/g)].map(({ 0: text, index }) => {
    const letter = width / line.length
    return { x: x + index * letter, end: x + (index + text.length) * letter, text }
  })

/**
 * Title, draft and page number stand apart from the text, at the same height of page after page; only their figures
 * differ.
 */
function withoutHeaders(pages: Row[][]): Row[][] {
  const keyOf = (row: Row) => `${Math.round(row.y)} ${wordsOf(row).replace(/\d+/g, '#').trim()}`
  const counts = new Map<string, number>()
  const edges = pages.map((rows) => new Set([...standingApart(rows), ...standingApart(rows.toReversed())]))
  for (const row of edges.flatMap((edge) => [...edge]))
    counts.set(keyOf(row), (counts.get(keyOf(row)) ?? 0) + 1)
  const usual = pages.length > 2 ? 3 : 2 // A single page repeats nothing.
  return pages.map((rows, page) =>
    rows.filter((row) => !edges[page]?.has(row) || (counts.get(keyOf(row)) ?? 0) < usual),
  )
}

/** The outermost rows of a page, up to the first gap. */
function standingApart(rows: readonly Row[]): Row[] {
  const gap = rows.findIndex(
    (row, index) => index > 0 && Math.abs(row.y - (rows[index - 1]?.y ?? 0)) > lineHeight * 1.5,
  )
  return gap > 0 && gap <= 2 ? rows.slice(0, gap).filter((row) => !readSceneHeading(wordsOf(row))) : []
}

/** Overleaf a paragraph may go on, but a name begins another one, and so does action behind a speech. */
function beginsParagraph(line: string, last: string, base: number): boolean {
  const indent = lineIndent(line) - base
  return indent >= 20 || (indent < 10 && lineIndent(last) - base >= 10)
}

function layOutPages(pages: Row[][]): PrintedLine[] {
  const heights = pages.flatMap((rows) => rows.map(({ y }) => y))
  let top = Number.NEGATIVE_INFINITY
  let bottom = Number.POSITIVE_INFINITY
  for (const y of heights) {
    top = Math.max(top, y)
    bottom = Math.min(bottom, y)
  }
  const height = Math.max(lineHeight, top - bottom + lineHeight)
  const leftEdge = leftEdgeOf(pages.flat())
  const lines: PrintedLine[] = []
  for (const [page, rows] of pages.entries()) {
    let previous: Row | null = null
    const written = rows.filter((row) => !isPageMark(wordsOf(row)))
    for (const row of separateSpeakers(written, leftEdge)) {
      const place = page + (top - row.y) / height
      const text = layOut(row.pieces)
      const isNew = previous
        ? row.isApart || isFarBelow(row, previous)
        : beginsParagraph(text, lines.at(-1)?.text ?? '', Math.round(leftEdge / letterWidth))
      if (isNew) lines.push({ text: '', place })
      lines.push({ text, place })
      previous = row
    }
  }
  return lines
}

function layOut(pieces: readonly Piece[]): string {
  let line = ''
  let end = 0
  for (const { x, end: next, text } of pieces) {
    const gap = Math.round((x - end) / letterWidth)
    if (!line) line = ' '.repeat(Math.max(0, Math.round(x / letterWidth)))
    else if (x - end > letterWidth * 0.3) line += ' '.repeat(Math.max(1, gap))
    line += text
    end = next
  }
  return line
}
