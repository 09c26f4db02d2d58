import { type CSSProperties, memo, type ReactNode } from 'react'
import { shallow } from 'zustand/vanilla/shallow'
import { LineRow, type LineRowProps } from './LineRow'
import type { SalesLine } from './lineEdits'
import { hasHeading } from './lineParts'

/** How many lines are drawn as one part: more than most papers have. */
const linesInPart = 25

interface PartProps extends Pick<LineRowProps, 'display' | 'isTaxFree' | 'isPhone' | 'onOpen'> {
  lines: readonly SalesLine[]
  /** The line above the first one of this part. */
  above: SalesLine | undefined
  subtotals: ReadonlyMap<string, number> | undefined
}

/**
 * A part of hundreds of lines. A typed price concerns one of them, and parts without it are passed over as a whole, by
 * React and by the browser, which lays out and draws only those in view.
 */
const Part = memo(
  ({ lines, above, subtotals, ...row }: PartProps) => (
    <ul className="sales-part" style={{ '--lines': lines.length } as CSSProperties}>
      {lines.map((line, index) => (
        <LineRow
          key={line.id}
          line={line}
          hasHeading={hasHeading(line, lines[index - 1] ?? above)}
          subtotal={subtotals?.get(line.id)}
          {...row}
        />
      ))}
    </ul>
  ),
  // Subtotals are added up anew with each typed price, and most often say the same.
  ({ lines: before, subtotals: sums, ...was }, { lines, subtotals, ...is }) =>
    shallow(before, lines) && shallow(sums, subtotals) && shallow(was, is),
)

interface LineRowsProps extends Omit<PartProps, 'above'> {
  /** The line that somebody edits, and what stands in its place. */
  open: { id: string; row: ReactNode } | null
}

/** All lines. The open one belongs to no part, so that moving it keeps its fields and the focus in them. */
export function LineRows({ lines, open, ...rest }: LineRowsProps) {
  const place = open ? lines.findIndex(({ id }) => id === open.id) : -1
  const parts: ReactNode[] = []
  const add = (key: string, from: number, to: number) => {
    if (from < to)
      parts.push(<Part key={key} lines={lines.slice(from, to)} above={lines[from - 1]} {...rest} />)
  }
  for (let from = 0; from < lines.length; from += linesInPart) {
    const to = Math.min(from + linesInPart, lines.length)
    const isHere = place >= from && place < to
    add(`from-${from}`, from, isHere ? place : to)
    if (isHere) {
      parts.push(open?.row)
      add(`below-${from}`, place + 1, to)
    }
  }
  return parts
}
