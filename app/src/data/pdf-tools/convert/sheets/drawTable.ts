import { measureText } from '../flow/measureText'
import { toNumber } from '../xps/pathData'
import type { LinePen } from './LinePen'
import { heightOf, type PlacedCell, type RowPart, type TablePage } from './layTable'
import { ascent, border, padding, page, tableTop } from './measures'

const headFill = '0.2 0.4 0.7 rg'
const stripeFill = '0.949 0.969 1 rg'
const lineColor = '0.702 G'
const white = '1 g'
const black = '0 g'

const numbers = (...values: number[]) => values.map(toNumber).join(' ')
/** Pages are measured from their lower edge. */
const up = (y: number) => page.height - y

export interface PlacedLine {
  text: string
  x: number
  /** The upper edge of the line, from that of the page. */
  y: number
  size: number
  isHead: boolean
}

const placeCell = ({ lines, left, width, isNumber }: PlacedCell, part: RowPart, top: number): PlacedLine[] =>
  lines.slice(part.from, part.to).flatMap((text, index) => {
    if (!text) return []
    const { size, lineHeight, isHead } = part.row
    const shift = isNumber ? width - measureText(text, size) : 0
    const x = left + border + padding + shift
    const y = top + padding + index * lineHeight
    return [{ text, x, y, size, isHead }]
  })

/** Each part of a table's page with its upper edge. */
function stackParts({ parts }: TablePage): { part: RowPart; top: number }[] {
  let next = tableTop + border
  return parts.map((part) => {
    const top = next
    next += heightOf(part)
    return { part, top }
  })
}

export const placeLines = (table: TablePage): PlacedLine[] =>
  stackParts(table).flatMap(({ part, top }) => part.row.cells.flatMap((cell) => placeCell(cell, part, top)))

/** The grounds and lines of a table's page, as pages describe them. */
function drawGrid(table: TablePage): string[] {
  const grounds: string[] = []
  const lines: string[] = []
  /** Upright ones go on from row to row, where no text runs over them. */
  const upright = new Map<number, { from: number; to: number }>()
  const finish = (x: number, { from, to }: { from: number; to: number }) =>
    lines.push(`${numbers(x, up(from))} m ${numbers(x, up(to))} l`)
  const half = border / 2
  for (const { part, top } of stackParts(table)) {
    const { cells, isHead, isStriped } = part.row
    const bottom = top + heightOf(part)
    const last = cells.at(-1)
    const edges = [...cells.map(({ left }) => left), last ? last.left + last.width + 2 * padding + border : 0]
    const left = edges[0] ?? 0
    const right = edges.at(-1) ?? 0
    if (isHead || isStriped) {
      grounds.push(
        isHead ? headFill : stripeFill,
        `${numbers(left + half, up(bottom - half), right - left, bottom - top)} re f`,
      )
    }
    if (!lines.length)
      lines.push(`${numbers(left, up(top - half))} m ${numbers(right + border, up(top - half))} l`)
    lines.push(`${numbers(left, up(bottom - half))} m ${numbers(right + border, up(bottom - half))} l`)
    for (const edge of edges) {
      const x = edge + half
      const open = upright.get(x)
      if (open?.to === top) open.to = bottom
      else {
        if (open) finish(x, open)
        upright.set(x, { from: top - border, to: bottom })
      }
    }
  }
  for (const [x, line] of upright) finish(x, line)
  return [...grounds, `${lineColor} ${border} w`, ...lines, 'S']
}

/** A page of a table as the page itself describes it. `font` is the name by which the page knows that of the pen. */
export function drawTable(
  table: TablePage,
  lines: readonly PlacedLine[],
  pen: LinePen,
  font: string,
): string {
  let look = ''
  const words = lines.map(({ text, x, y, size, isHead }) => {
    const own = `${font} ${size} Tf ${isHead ? white : black}`
    const change = own === look ? '' : `${own} `
    look = own
    return `${change}1 0 0 1 ${numbers(x, up(y + ascent * size))} Tm ${pen.write(text)}`
  })
  return ['q', ...drawGrid(table), 'BT', ...words, 'ET', 'Q'].join('\n')
}
