/*
 * Deals the columns of a sheet out into bands, the sets of columns that stand beside each other on
 * a page. `findNeeds` measures each column that holds a cell; `fitBands` fills bands from left to
 * right by the least widths, and only then settles the real widths and the rows of each band.
 * Further bands begin with the sheet's first column again. Widths leave out padding and border,
 * which `extra` adds for each column.
 */
import { fitColumns } from '../flow/fitColumns'
import { measureText } from '../flow/measureText'
import { bodySize, border, headerSize, margin, narrowest, padding, page, widest } from './measures'
import type { SheetCell, SheetRow } from './sheet'

/** Columns that fit on a page beside each other. */
export interface Band {
  rows: readonly SheetRow[]
  columns: readonly { column: number; width: number }[]
}

interface Need {
  column: number
  least: number
  wish: number
}

const sizeOf = (rowIndex: number) => (rowIndex === 0 ? headerSize : bodySize)
const extra = 2 * padding + border
const roomWidth = page.width - 2 * margin - border

/** Text that is longer than a column runs on over empty cells to its right: it makes no column wider. */
const runsOn = ({ text, isNumber }: SheetCell, width: number, isAlone: boolean) =>
  !isNumber && !text.includes('\n') && (isAlone || width > widest)

function findNeeds(rows: readonly SheetRow[]): Need[] {
  const needs = new Map<number, Need>()
  const lastColumn = Math.max(...rows.map(({ cells }) => Math.max(...cells.keys())))
  for (const [rowIndex, { cells }] of rows.entries()) {
    const size = sizeOf(rowIndex)
    for (const [column, cell] of cells) {
      const need = needs.get(column) ?? { column, least: 0, wish: narrowest - extra }
      // Kept before the `continue` below, so that a column of nothing but text that runs on still
      // has a place, with least 0 and wish 60 - 6.5 = 53.5.
      needs.set(column, need)
      const lines = cell.text.split('\n').map((line) => measureText(line, size))
      const width = Math.max(...lines)
      if (column < lastColumn && !cells.has(column + 1) && runsOn(cell, width, cells.size === 1)) continue
      // "well-known" may break after its hyphen, while "2024-05" and numbers stay whole.
      const words = cell.isNumber ? [cell.text] : cell.text.split(/\s+|(?<=-)(?=\D)/)
      // Longer ones break anywhere.
      for (const word of words) {
        if (word.length <= 30) need.least = Math.max(need.least, measureText(word, size) + 1)
      }
      need.wish = Math.max(need.wish, need.least, Math.min(width + 1, widest - extra))
    }
  }
  return [...needs.values()].sort((one, other) => one.column - other.column)
}

/** Columns that don't fit beside each other, though as narrow as their words allow, go on further pages. */
export function fitBands(rows: readonly SheetRow[]): Band[] {
  if (!rows.length) return []
  const needs = findNeeds(rows)
  const [first] = needs
  const bands: Need[][] = [[]]
  let taken = 0
  for (const need of needs) {
    const width = need.least + extra
    // Seven columns with a least width of 100 take 7 × 106.5 = 745.5 of 781.5 points, so an eighth
    // opens a new band. A band of one column takes the next in any case, or the repeated first
    // column would stand alone.
    if (taken + width > roomWidth && (bands.at(-1)?.length ?? 0) > 1 && first) {
      bands.push([first])
      taken = first.least + extra
    }
    bands.at(-1)?.push(need)
    taken += width
  }
  return bands.map((band, index) => {
    const inner = roomWidth - band.length * extra
    const isTooWide = band.reduce((sum, { wish }) => sum + wish, 0) > inner
    const widths = isTooWide ? fitColumns(band, inner) : band.map(({ wish }) => wish)
    // The repeated column doesn't count: a row that says nothing in a further band's own columns
    // is left out there.
    const own = index > 0 ? band.slice(1) : band
    return {
      columns: band.map(({ column }, place) => ({ column, width: widths[place] ?? narrowest })),
      rows: rows.filter(({ cells }, row) => row === 0 || own.some(({ column }) => cells.has(column))),
    }
  })
}
