/*
 * Lays pairs of caption and value out as a table without lines, row by row. Callers can pass all
 * their fields, known or not, because pairs without printable text are dropped before the cells
 * are placed, and the later ones move up.
 */
import type { Content, TableCell } from 'pdfmake/interfaces'
import { paperCaption } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns, printableText } from '../pdfText'

export type ReportValue = [label: string, value: string | number | null | undefined]

interface GridLook {
  columns?: number
  fontSize?: number
  bold?: boolean
}

/** Small values below their captions, in equal columns. What is empty takes no place. */
export function reportGrid(
  paper: Paper,
  values: readonly ReportValue[],
  { columns = 5, fontSize = 8.5, bold = false }: GridLook = {},
): Content[] {
  const cells = values
    .filter(([, value]) => printableText(value))
    .map(
      ([label, value]): TableCell => ({
        stack: [paperCaption(paper, label, 0), { text: pdfRuns(value, {}, 16), fontSize, bold }],
      }),
    )
  // Has to come before the filling up: no cells would make a table without rows.
  if (!cells.length) return []
  // Rows of a pdfmake table need equally many cells: 7 values in 5 columns are filled up to 10,
  // which gives two rows.
  while (cells.length % columns) cells.push('')
  return [
    {
      table: {
        widths: Array(columns).fill('*'),
        dontBreakRows: true,
        body: Array.from({ length: cells.length / columns }, (_, row) =>
          cells.slice(row * columns, (row + 1) * columns),
        ),
      },
      layout: {
        hLineWidth: () => 0,
        vLineWidth: () => 0,
        // The outer edges get no padding, so the grid lines up with the text above and below it.
        paddingLeft: (column) => (column ? 5 : 0),
        paddingRight: (column) => (column === columns - 1 ? 0 : 5),
        paddingTop: () => 2,
        paddingBottom: () => 2,
      },
    },
  ]
}
