import type { Cell, TableBlock, TextBlock } from './blocks'
import { type Box, type Rule, surround } from './letters'
import { makeParagraphs } from './makeParagraphs'
import type { Piece, Row } from './makeRows'

interface Column {
  left: number
  right: number
}

/** A line of the table; `goesOn`: it belongs into the row above, `leads`: into the one below. */
interface Line {
  row: Row
  goesOn: boolean
  leads?: boolean
}

const overlaps = (a: Column, b: Column) => a.left < b.right && b.left < a.right
const covered = (columns: readonly Column[], piece: Piece) =>
  columns.filter((column) => overlaps(column, piece))

/** The distance from line to line, in sizes of the letters. */
const tight = 1.5
const widest = 2.9
/** Points between the words of two columns. */
const padding = 4

/** Makes room for a row's pieces; null where they don't stand below the others. */
function fit(columns: readonly Column[], { pieces }: Row): Column[] | null {
  const taken = new Set<Column>()
  const fitted = columns.map((column) => ({ ...column }))
  for (const piece of pieces) {
    const under = covered(fitted, piece)
    if (under.some((column) => taken.has(column))) return null
    const [only] = under
    if (!only) {
      const added = { left: piece.left, right: piece.right }
      fitted.push(added)
      taken.add(added)
      continue
    }
    for (const column of under) taken.add(column)
    if (under.length > 1) continue // A piece that reaches over several columns widens none.
    only.left = Math.min(only.left, piece.left)
    only.right = Math.max(only.right, piece.right)
  }
  return fitted.sort((a, b) => a.left - b.left)
}

/** Steps from line to line that differ by less, in sizes of the letters, are equal. */
const sameStep = 0.08

/**
 * How many lines from `start` on begin the row below them: spreadsheets write the figures of a row beside the last line of a
 * long text, or beside its middle. The widest step parts two rows.
 */
function countLeading(rows: readonly Row[], start: number): number {
  const end = rows.findIndex(({ pieces }, index) => index >= start && pieces.length > 1)
  const lines = rows.slice(start - 1, end + 1)
  if (end < 0 || lines.slice(1, -1).some(({ pieces }) => pieces[0]?.label)) return 0
  const steps = lines.slice(1).map(({ base }, index) => base - (lines[index]?.base ?? 0))
  const size = Math.max(...lines.map((line) => line.size))
  const [first = 0, ...others] = steps
  return others.every((step) => step < Math.min(first - sameStep * size, tight * size)) ? end - start : 0
}

/** The distance between lines of one text, in sizes of the letters, unless somebody has widened it. */
const usualStep = 1.25
const isBold = ({ parts }: Piece) => parts.every(({ look }) => look.bold)

/** Whether a line with one text is a row by itself, such as the name of a part, and doesn't go on with the row above. */
function isRowAlone(rows: readonly Row[], index: number, above: Row, columns: readonly Column[]): boolean {
  const row = rows[index]
  const below = rows[index + 1]
  const [piece] = row?.pieces ?? []
  if (!row || !piece || !below || below.pieces.length < 2) return false
  const size = Math.max(row.size, above.size)
  const before = row.base - above.base
  const after = below.base - row.base
  const isHeadline = isBold(piece) && !above.pieces.every(isBold)
  // The row above may end in the middle of its height.
  if (Math.abs(before - after) > (isHeadline ? 1 : sameStep) * size) return false
  const under = covered(columns, piece)
  if (under.length !== 1) return (isHeadline || above.pieces.length > 1) && fit(columns, below) !== null
  const upper = above.pieces.find((other) => under.some((column) => overlaps(column, other)))
  const next = columns.find(({ left }) => left > piece.right)
  const isFull = upper && next && upper.right + piece.firstWord + size * 0.3 > next.left
  return !isFull && (isHeadline || before > usualStep * size)
}

/** How far the rows from `start` on stand in columns. `isSheet` lets lines with one text begin a row, or be one. */
function follow(
  rows: readonly Row[],
  start: number,
  isRuled: (above: Row, below: Row) => boolean,
  isSheet: boolean,
) {
  const first = rows[start] as Row
  let columns = fit([], first) ?? []
  const lines: Line[] = [{ row: first, goesOn: false }]
  let leading = 0
  for (let index = start + 1; index < rows.length; index++) {
    const row = rows[index] as Row
    const above = (lines.at(-1) as Line).row
    const step = row.base - above.base
    const size = Math.max(row.size, above.size)
    const hasRule = isRuled(above, row)
    // Small print at the end of a cell doesn't bring the next row nearer.
    const own = lines.slice(lines.findLastIndex(({ goesOn }) => !goesOn)).map((line) => line.row.size)
    if (step > widest * Math.min(row.size, Math.max(...own))) break
    const isTight = step < tight * size && !hasRule
    const [piece, ...others] = row.pieces
    if (!piece) continue
    if (isSheet && !others.length && !leading) leading = countLeading(rows, index)
    if (!others.length && leading) {
      const fitted = covered(columns, piece).length === 1 ? fit(columns, row) : null
      if (!fitted) break
      columns = fitted
      leading--
      lines.push({ row, goesOn: false, leads: true })
      continue
    }
    if (!others.length) {
      const under = covered(columns, piece)
      const isAlone = hasRule || (isSheet && isRowAlone(rows, index, above, columns))
      // One piece alone goes on in its cell, or stands between rules like all rows.
      const goesOn = isTight && under.length === 1 && !piece.label && !isAlone
      if (!goesOn && !isAlone) break
      if (!goesOn) {
        // The name of a part of the table: no column has its width from it.
        lines.push({ row, goesOn })
        continue
      }
    }
    const fitted = fit(columns, row)
    if (!fitted) break
    columns = fitted
    lines.push({ row, goesOn: isTight && !others.length })
  }
  return { columns, lines }
}

/** Joins lines to rows: where a table has rules, lines without one between them are the same row. */
function settleRows(lines: readonly Line[], isRuled: (above: Row, below: Row) => boolean): Row[][] {
  const pairs = lines.slice(1).map((line, index) => [(lines[index] as Line).row, line.row] as const)
  const ruled = pairs.filter(([above, below]) => isRuled(above, below)).length
  const isRuledTable = ruled > 1 && ruled > pairs.length * 0.3
  const rows: Row[][] = []
  for (const [index, { row, goesOn }] of lines.entries()) {
    const above = rows.at(-1)?.at(-1)
    const isSame =
      above &&
      (goesOn ||
        lines[index - 1]?.leads ||
        (isRuledTable &&
          // The name of a part has a row of its own.
          above.pieces.length > 1 &&
          !isRuled(above, row) &&
          row.base - above.base < tight * Math.max(row.size, above.size)))
    if (isSame) rows.at(-1)?.push(row)
    else rows.push([row])
  }
  return rows
}

/** A heading on the left of its column and the figures on its right may not overlap: they are one column all the same. */
function joinHalves(columns: readonly Column[], rows: readonly Row[][]): Column[] {
  const joined: Column[] = []
  /** What stands in one column and not in the other, by rows. */
  const onlyIn = (column: Column, other: Column) =>
    rows.map((lines) =>
      lines
        .flatMap(({ pieces }) => pieces)
        .filter((piece) => overlaps(column, piece) && !overlaps(other, piece)),
    )
  const isHeading = ([first = [], ...others]: Piece[][]) =>
    others.every((pieces) => !pieces.length) && first.every(({ text }) => !/\d/.test(text))
  for (const column of columns) {
    const last = joined.at(-1)
    const before = last ? onlyIn(last, column) : []
    const after = last ? onlyIn(column, last) : []
    const isShared = before.some((pieces, row) => pieces.length && after[row]?.length)
    if (last && !isShared && (isHeading(before) || isHeading(after)))
      last.right = Math.max(last.right, column.right)
    else joined.push({ ...column })
  }
  return joined
}

/** The edge that the pieces of a column share. */
function alignOf(column: Column, pieces: readonly Piece[]): TextBlock['align'] {
  const own = pieces.filter((piece) => overlaps(column, piece))
  const spread = (places: readonly number[]) => Math.max(...places) - Math.min(...places)
  const left = spread(own.map((piece) => piece.left))
  const right = spread(own.map((piece) => piece.right))
  if (left < 2 || own.length < 2) return 'left'
  if (right < 2) return 'right'
  return spread(own.map((piece) => (piece.left + piece.right) / 2)) < 2 ? 'center' : 'left'
}

/** Columns meet where the text of one begins, or that of the other ends. */
function edgesOf(
  columns: readonly Column[],
  aligns: readonly TextBlock['align'][],
  { left, right }: Box,
): number[] {
  const inner = columns.slice(1).map((next, index) => {
    const before = columns[index] as Column
    const gap = next.left - before.right
    if (aligns[index + 1] === 'left') return next.left - Math.min(gap / 2, padding)
    return aligns[index] === 'right' ? before.right + Math.min(gap / 2, padding) : before.right + gap / 2
  })
  return [left, ...inner, right]
}

function makeTable(
  columns: readonly Column[],
  rows: readonly Row[][],
  rules: readonly Rule[],
  room: Box,
): TableBlock {
  const text = surround(rows.flat())
  const own = rules.filter(
    ({ top, left, right }) => top > text.top && top < text.bottom && left < text.right && right > text.left,
  )
  const box = own.length
    ? { ...surround([...own, text]), top: text.top, bottom: text.bottom }
    : { ...text, right: Math.min(room.right, text.right + 20) }
  // What reaches over several columns says nothing about their edges.
  const single = rows
    .flat()
    .flatMap(({ pieces }) => pieces.filter((piece) => covered(columns, piece).length === 1))
  const aligns = columns.map((column) => alignOf(column, single))
  const edges = edgesOf(columns, aligns, box)
  const cells = rows.map((lines): (Cell | null)[] => {
    const made: (Cell | null)[] = columns.map(() => ({ texts: [], columns: 1, rows: 1 }))
    const found = new Map<number, { span: number; lines: Row[] }>()
    for (const line of lines) {
      for (const piece of line.pieces) {
        const under = columns.flatMap((column, index) => (overlaps(column, piece) ? [index] : []))
        const place = under[0] ?? 0
        const entry = found.get(place) ?? { span: 1, lines: [] }
        entry.span = Math.max(entry.span, under.length)
        entry.lines.push({ ...line, ...surround([piece]), pieces: [piece] })
        found.set(place, entry)
      }
    }
    for (const [place, { span, lines: parts }] of found) {
      // The name of a part stands over all columns.
      const end = found.size === 1 && place === 0 && span > 1 ? columns.length : place + span
      made.fill(null, place, end)
      const left = (columns[place] as Column).left
      const align = span > 1 ? 'left' : (aligns[place] ?? 'left')
      const texts = makeParagraphs(parts, { ...box, left, right: edges[end] ?? box.right })
      made[place] = {
        texts: texts.map((part) => ({
          ...part,
          align,
          indent: align === 'left' ? Math.max(0, part.left - (edges[place] ?? left)) : 0,
        })),
        columns: end - place,
        rows: 1,
      }
    }
    return made
  })
  const widths = edges.slice(1).map((edge, index) => edge - (edges[index] ?? 0))
  return { ...box, kind: 'table', rows: cells, widths, lines: own.length ? 'rows' : 'none' }
}

/** Rows whose pieces stand below each other, and what lies between them. */
export function findTables(rows: readonly Row[], rules: readonly Rule[]): (Row | TableBlock)[] {
  const room = surround(rows)
  const level = rules.filter(({ isUpright }) => !isUpright)
  const isRuled = (above: Row, below: Row) =>
    level.some(
      ({ top, bottom, left, right }) =>
        top > above.base - 1 &&
        bottom < below.base - below.size * 0.5 &&
        left < Math.min(above.right, below.right) &&
        right > Math.max(above.left, below.left),
    )
  const read = (start: number, isSheet: boolean) => {
    const { columns, lines } = follow(rows, start, isRuled, isSheet)
    const settled = settleRows(lines, isRuled)
    const full = settled.filter((own) => own.some(({ pieces }) => pieces.length > 1)).length
    const isTable = columns.length > 1 && full > 1
    return { columns, settled, isTable, length: lines.length, isMostlyFull: full > settled.length / 2 }
  }
  const found: (Row | TableBlock)[] = []
  for (let index = 0; index < rows.length; ) {
    const row = rows[index] as Row
    const sheet = row.pieces.length > 1 ? read(index, true) : null
    // Paragraphs between lines with a mark at their end are no table.
    const table = sheet?.isMostlyFull ? sheet : sheet && read(index, false)
    if (!table?.isTable) {
      found.push(row)
      index++
      continue
    }
    const { columns, settled, length } = table
    found.push(makeTable(joinHalves(columns, settled), settled, level, room))
    index += length
  }
  return found
}
