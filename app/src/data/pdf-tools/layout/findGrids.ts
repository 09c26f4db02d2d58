/*
 * Turns drawn rules and the letters between them into table blocks. Rules that touch form one
 * group, and a group becomes a table only if its lines give at least two columns and two rows and
 * at least two cells hold text. Edges come from the middles of the rules, with further row edges
 * guessed from columns of numbers; cells then grow over edges that no rule parts. Letters inside a
 * finished table are withheld from the groups after it and from the returned rest.
 */
import type { Cell, TableBlock, TextBlock } from './blocks'
import { type Box, groupTouching, holds, type Letter, type Rule, surround } from './letters'
import { makeParagraphs } from './makeParagraphs'
import { makeRows, type Row } from './makeRows'

/** Lines of a table meet, or miss each other by this much. */
const slack = 2.5

/** Places in order, those that are nearly the same only once. */
function places(values: readonly number[]): number[] {
  // Each value is measured against the last one kept, not its neighbour: of 10, 13 and 15, 13 is
  // dropped (3 away) and 15 stays (5 away), as the limit is 4 points.
  const found: number[] = []
  for (const value of [...values].sort((a, b) => a - b)) {
    if (value - (found.at(-1) ?? Number.NEGATIVE_INFINITY) > slack * 1.6) found.push(value)
  }
  return found
}

/**
 * With 30 points free on both sides the text is centred; with 40 before and 5 after it stands
 * right; with 10 before and 40 after it stands left with an indent of 4. Labelled and justified
 * texts keep what they had.
 */
function alignInCell(
  { left, right, indent, align, label }: TextBlock,
  area: Box,
): Pick<TextBlock, 'align' | 'indent'> {
  const before = left - area.left
  const after = area.right - right
  if (label || align === 'justify') return { align, indent }
  if (before > 8 && Math.abs(before - after) < 3) return { align: 'center', indent: 0 }
  if (after < 9 && before > after + 10) return { align: 'right', indent: 0 }
  return { align: 'left', indent: Math.max(0, before - 6) }
}

const isNumber = ({ pieces }: Row) => pieces.every(({ text }) => !/\p{L}{2}/u.test(text))

/** Numbers below each other, without rules between them: each line is a row of its own. */
function findHiddenRows(
  xs: readonly number[],
  top: number,
  bottom: number,
  letters: readonly Letter[],
): number[] {
  const columns = xs.slice(1).map((right, index) => {
    const area = { left: xs[index] ?? 0, right, top, bottom }
    return makeRows(letters.filter((letter) => holds(area, letter)))
  })
  // A column counts only with three or more lines, none of which has two letters in a row, so
  // wrapped words don't split a row.
  const numbers = columns.filter((rows) => rows.length > 2 && rows.every(isNumber))
  const [longest, ...others] = numbers.sort((a, b) => b.length - a.length)
  // Each line of the shorter number columns must share a base line with the longest, within 1.5
  // points; otherwise no row is split.
  const isShared = others.every((rows) =>
    rows.every(({ base }) => longest?.some((row) => Math.abs(base - row.base) < 1.5)),
  )
  return longest && isShared ? longest.slice(1).map((row) => row.top - 0.5) : []
}

function readGrid(rules: readonly Rule[], letters: readonly Letter[]): TableBlock | null {
  const upright = rules.filter(({ isUpright }) => isUpright)
  const level = rules.filter(({ isUpright }) => !isUpright)
  if (!upright.length || level.length < 2) return null
  const box = surround(rules)
  const xs = places([box.left, box.right, ...upright.map(({ left, right }) => (left + right) / 2)])
  const drawn = places([box.top, box.bottom, ...level.map(({ top, bottom }) => (top + bottom) / 2)])
  // Needs two columns at least; the cap on edges bounds the work of the cell loops below.
  if (xs.length < 3 || xs.length * drawn.length > 20_000) return null
  const inside = letters.filter((letter) => holds(box, letter))
  const hidden = drawn
    .slice(1)
    .flatMap((bottom, index) => findHiddenRows(xs, drawn[index] ?? 0, bottom, inside))
  // Hidden edges skip the merging in places, so isParted can find them again by their exact value.
  const ys = [...drawn, ...hidden].sort((a, b) => a - b)
  const columnCount = xs.length - 1
  const rowCount = ys.length - 1
  if (rowCount < 2) return null

  const at = (list: readonly number[], index: number) => list[index] ?? 0
  /** Whether a rule parts a cell from the next one on its right, or below. */
  const isParted = (row: number, column: number, isBelow: boolean) => {
    // A rule parts two cells if it covers the middle of their shared side and lies within the
    // slack of it, so short gaps at the corners don't matter.
    const middle = isBelow ? (at(xs, column) + at(xs, column + 1)) / 2 : (at(ys, row) + at(ys, row + 1)) / 2
    const edge = isBelow ? at(ys, row + 1) : at(xs, column + 1)
    if (isBelow && hidden.includes(edge)) return true
    return isBelow
      ? level.some(
          ({ left, right, top, bottom }) =>
            left <= middle && right >= middle && top <= edge + slack && bottom >= edge - slack,
        )
      : upright.some(
          ({ left, right, top, bottom }) =>
            top <= middle && bottom >= middle && left <= edge + slack && right >= edge - slack,
        )
  }
  // Undefined is a place not yet visited, null one that a spanning cell covers.
  const rows: (Cell | null | undefined)[][] = Array.from({ length: rowCount }, () =>
    Array(columnCount).fill(undefined),
  )
  let filled = 0
  for (let row = 0; row < rowCount; row++) {
    for (let column = 0; column < columnCount; column++) {
      if (rows[row]?.[column] !== undefined) continue
      let columns = 1
      let height = 1
      while (
        column + columns < columnCount &&
        rows[row]?.[column + columns] === undefined &&
        !isParted(row, column + columns - 1, false)
      )
        columns++
      // The cell has its full width by now, so it grows down only where each of its columns is
      // free and open.
      const isOpenBelow = () =>
        Array.from({ length: columns }, (_, index) => column + index).every(
          (place) => rows[row + height]?.[place] === undefined && !isParted(row + height - 1, place, true),
        )
      while (row + height < rowCount && isOpenBelow()) height++
      const area = {
        left: at(xs, column),
        right: at(xs, column + columns),
        top: at(ys, row),
        bottom: at(ys, row + height),
      }
      const lines = makeRows(inside.filter((letter) => holds(area, letter)))
      if (lines.length) filled++
      // The inner margin is the smallest gap before a line, at most 4 points, and is taken off
      // both sides.
      const edge = Math.min(4, ...lines.map(({ left }) => Math.max(0, left - area.left)))
      const texts = makeParagraphs(lines, { ...area, left: area.left + edge, right: area.right - edge }).map(
        (text) => ({
          ...text,
          ...alignInCell(text, area),
        }),
      )
      // The whole span is set to null first, then the cell goes into its top left place; the other
      // way round would erase it.
      for (let y = 0; y < height; y++) {
        rows[row + y]?.fill(null, column, column + columns)
      }
      ;(rows[row] as (Cell | null)[])[column] = { texts, columns, rows: height }
    }
  }
  // A frame around a single text is no table.
  if (filled < 2) return null
  return {
    ...box,
    kind: 'table',
    rows: rows as (Cell | null)[][],
    widths: xs.slice(1).map((x, index) => x - at(xs, index)),
    lines: 'all',
  }
}

/** Tables whose cells are drawn. Their letters are taken out of those that are left. */
export function findGrids(
  rules: readonly Rule[],
  letters: readonly Letter[],
): { tables: TableBlock[]; rest: Letter[] } {
  let rest = [...letters]
  const tables: TableBlock[] = []
  for (const group of groupTouching(rules, slack)) {
    const table = readGrid(group, rest)
    if (!table) continue
    tables.push(table)
    // Must happen before the next group is read, or a letter could land in two tables.
    rest = rest.filter((letter) => !holds(table, letter))
  }
  return { tables, rest }
}
