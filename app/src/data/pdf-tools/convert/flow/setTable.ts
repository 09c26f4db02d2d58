/*
 * Lays a table out as a pdfmake table node. Its cells are first placed on a grid that honours
 * their spans, then the columns get widths from the stated proportions or, without these, from
 * measured text. Each cell's blocks are set by the callback in the setting, at the width that its
 * columns leave and one level deeper, so nesting comes to an end. A table without cells gives
 * nothing, and one that is too deep or too narrow gives the bare contents of its cells.
 */
import type { Content as Node, TableCell as NodeCell } from 'pdfmake/interfaces'
import { type Block, isTable, type Table, type TableCell } from '../content'
import { fitColumns } from './fitColumns'
import { measureText } from './measureText'
import { cellSize, type Setting } from './setting'

const padding = 4
const border = 0.5

interface PlacedCell {
  cell: TableCell
  column: number
  columns: number
  rows: number
}

/** Where each cell stands, and what its neighbours leave to it. */
function placeCells({ rows }: Table): { placed: PlacedCell[][]; columnCount: number } {
  // Taken columns by row. A cell marks the rows below it too, so that later rows step over what a
  // span from above covers.
  const taken = rows.map(() => new Set<number>())
  let columnCount = 0
  const placed = rows.map((row, rowIndex) => {
    let column = 0
    return row.map((cell) => {
      while (taken[rowIndex]?.has(column)) column++
      const start = column
      const wanted = Math.max(1, cell.columns ?? 1)
      let columns = 1
      // A span stops where a column is taken from above: one that wants 3 from column 1 gets 2 if
      // column 3 is taken.
      while (columns < wanted && !taken[rowIndex]?.has(start + columns)) columns++
      // A span can't reach below the last row: in the last of four rows, a wish for 3 becomes 1.
      const rowCount = Math.min(Math.max(1, cell.rows ?? 1), rows.length - rowIndex)
      for (let down = 0; down < rowCount; down++) {
        for (let right = 0; right < columns; right++) taken[rowIndex + down]?.add(start + right)
      }
      column = start + columns
      columnCount = Math.max(columnCount, column)
      return { cell, column: start, columns, rows: rowCount }
    })
  })
  return { placed, columnCount }
}

/** The widths of the longest word and of the longest line. */
function measureBlocks(blocks: readonly Block[]): { least: number; line: number } {
  let least = 0
  let line = 0
  for (const block of blocks) {
    if (isTable(block)) {
      for (const row of block.rows) {
        // An inner table needs all its columns side by side, so their least widths are added up,
        // with padding and borders.
        const words = row.map((cell) => measureBlocks(cell.blocks).least + 1 + 2 * padding + border)
        least = Math.max(
          least,
          words.reduce((sum, word) => sum + word, border),
        )
      }
      continue
    }
    const inset = block.list ? 20 * (block.list.level + 1) : 0
    let length = inset
    for (const run of block.runs) {
      if (!('text' in run)) continue
      length += measureText(run.text, cellSize, run.bold)
      for (const word of run.text.split(/[\s-]+/)) {
        // Words of more than 30 signs don't count, or one long address would claim the width for
        // itself.
        if (word.length <= 30) least = Math.max(least, inset + measureText(word, cellSize, run.bold))
      }
    }
    line = Math.max(line, length)
  }
  return { least, line }
}

/** About as tall as it will be set, in points. */
function estimateHeight(blocks: readonly Block[], room: number): number {
  let height = 0
  for (const block of blocks) {
    if (isTable(block)) {
      // The cells of a row stand side by side, so the tallest counts. Each is given an equal share
      // of the room, whatever its real width.
      for (const row of block.rows)
        height += Math.max(0, ...row.map((cell) => estimateHeight(cell.blocks, room / row.length)))
      continue
    }
    let length = 0
    for (const run of block.runs) {
      if ('text' in run) length += measureText(run.text, cellSize, run.bold)
      else height += 'box' in run ? estimateHeight(run.box, room) : (run.height ?? 100)
    }
    // An empty paragraph still takes a line. Text 250 long in a room of 100 takes three, so 39
    // points.
    height += Math.max(1, Math.ceil(length / room)) * cellSize * 1.3
  }
  return height
}

function findWidths(table: Table, placed: PlacedCell[][], columnCount: number, width: number): number[] {
  // What padding and borders leave for text: 500 points with 4 columns give 500 - 32 - 2.5 =
  // 465.5. It stays at one point per column or more.
  const inner = Math.max(columnCount, width - columnCount * 2 * padding - (columnCount + 1) * border)
  const given = table.widths?.slice(0, columnCount)
  const total = given?.reduce((sum, part) => sum + part, 0) ?? 0
  // Stated widths count only as proportions: 1 and 3 share 400 points as 100 and 300. A column
  // without one is taken as average.
  const needs = Array.from({ length: columnCount }, (_, column) => ({
    least: 0,
    wish: total ? ((given?.[column] ?? total / columnCount) / total) * inner : 0,
  }))
  for (const row of placed) {
    for (const { cell, column, columns } of row) {
      const need = needs[column]
      // A cell over several columns doesn't tell which of them needs the room.
      if (!need || columns > 1) continue
      const { least, line } = measureBlocks(cell.blocks)
      need.least = Math.max(need.least, least + 1)
      if (!total) need.wish = Math.max(need.wish, Math.min(line + 1, inner / 2))
    }
  }
  return fitColumns(needs, inner)
}

export function setTable(table: Table, width: number, setting: Setting): Node[] {
  const { placed, columnCount } = placeCells(table)
  if (!columnCount) return []
  // No room is left: its cells follow each other.
  if (setting.depth >= 3 || width / columnCount < 12)
    return table.rows.flatMap((row) => row.flatMap((cell) => setting.setBlocks(cell.blocks, width, setting)))
  const widths = findWidths(table, placed, columnCount, width)
  const inside: Setting = { ...setting, depth: setting.depth + 1 }
  /** Kept together, a tall row would leave most of the page before it empty. */
  const tallest = (setting.page.height - 2 * setting.page.margin) / 4
  let hasTallRow = false
  // Places that a span covers need an entry as well, so the grid starts full of empty cells.
  const body = placed.map(() => Array.from({ length: columnCount }, (): NodeCell => ({ text: '' })))
  for (const [rowIndex, row] of placed.entries()) {
    for (const { cell, column, columns, rows } of row) {
      const own = widths.slice(column, column + columns).reduce((sum, part) => sum + part, 0)
      // A span also wins the padding and borders between its columns: two of 100 points leave
      // 208.5.
      const room = own + (columns - 1) * (2 * padding + border)
      hasTallRow ||= estimateHeight(cell.blocks, room) > tallest
      const line = body[rowIndex]
      if (line) {
        line[column] = {
          stack: setting.setBlocks(cell.blocks, room, inside),
          ...(columns > 1 && { colSpan: columns }),
          ...(rows > 1 && { rowSpan: rows }),
          ...(cell.fill && { fillColor: cell.fill }),
        }
      }
    }
  }
  // One row at least stays out of the repeated head, so a table with a single row has none.
  return [
    {
      table: {
        widths,
        body,
        headerRows: Math.min(table.headRows ?? 0, body.length - 1),
        dontBreakRows: !hasTallRow,
      },
      layout: {
        hLineWidth: () => border,
        vLineWidth: () => border,
        hLineColor: () => '#B3B3B3',
        vLineColor: () => '#B3B3B3',
        paddingLeft: () => padding,
        paddingRight: () => padding,
        paddingTop: () => padding,
        paddingBottom: () => padding,
      },
      margin: [0, 0, 0, setting.depth ? 2 : 10],
    },
  ]
}
