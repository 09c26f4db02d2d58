import type { Alignment, Content, ContentTable, CustomTableLayout, TableCell } from 'pdfmake/interfaces'
import type { Paper } from '../pdfDocument'
import { keepRowsWithNext } from './keepWithNext'
import { paperCaption } from './paperCaption'

export interface PaperColumn {
  title: string
  /** The width in points, "auto" for as much as the texts need, "*" (as when absent) for a share of the rest. */
  width?: number | 'auto' | '*'
  align?: Alignment
}

type Cell = string | number | Exclude<Content, string | unknown[]>

const ink = '#0f172a'
const longestInLine = 18
const hairline = '#dbe1ea'

/** With what the generator's types don't know. */
export type TableLayout = CustomTableLayout & { hLineWhenBroken?: boolean }

/** Hairlines between rows, with a stronger line below the head and above the last `sums` rows. */
function horizontalLines(sums: number): TableLayout {
  const isStrong = (line: number, { headerRows = 0, body }: { headerRows?: number; body: unknown[] }) =>
    line === headerRows || (sums > 0 && line === body.length - sums)
  return {
    hLineWidth: (line, { table }) => {
      if (line === 0 || line === table.body.length) return 0
      if (isStrong(line, table)) return 0.75
      return 0.5
    },
    hLineColor: (line, { table }) => (isStrong(line, table) ? ink : hairline),
    vLineWidth: () => 0,
    // A row that moves to the next page would leave its line behind.
    hLineWhenBroken: false,
    paddingLeft: (column) => (column === 0 ? 0 : 8),
    paddingRight: (column, { table }) => (column === (table.widths?.length ?? 0) - 1 ? 0 : 8),
    paddingTop: () => 3,
    paddingBottom: () => 3,
  }
}

/** Takes the place of the generator's own layout of that name, whose lines are too heavy. */
export const lightHorizontalLines = horizontalLines(0)

/** A list with its head repeated on every page. `sums` are rows below it, in bold. */
export function paperTable(
  { locale, colors }: Paper,
  columns: readonly PaperColumn[],
  rows: readonly (readonly Cell[])[],
  sums: readonly (readonly Cell[])[] = [],
): ContentTable {
  const cells = (row: readonly Cell[], bold?: boolean): TableCell[] =>
    columns.map(({ align, width }, index) => {
      const cell = row[index] ?? ''
      // Dates and numbers stay in one line, also beside a column that would take all the width.
      const noWrap = width === 'auto' && String(cell).length <= longestInLine
      const content = typeof cell === 'object' ? cell : { text: cell, ...(noWrap && { noWrap }) }
      return { alignment: align, ...(bold && { bold }), ...content } as TableCell
    })
  const head = columns.map(
    ({ title, align }): TableCell => ({
      ...paperCaption({ locale, colors }, title, 0),
      alignment: align,
    }),
  )
  const body = [...rows.map((row) => cells(row)), ...sums.map((row) => cells(row, true))]
  return {
    margin: [0, 0, 0, 10],
    layout: sums.length ? horizontalLines(sums.length) : 'lightHorizontalLines',
    table: {
      headerRows: 1,
      keepWithHeaderRows: rows.length > 1 ? 1 : body.length,
      dontBreakRows: true,
      widths: columns.map(({ width = '*' }) => width),
      // No page begins with the sums.
      body: [head, ...(sums.length ? keepRowsWithNext(body, rows.length - 1, body.length - 1) : body)],
    },
  }
}
