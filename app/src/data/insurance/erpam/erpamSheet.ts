/*
 * Lays the list out as rows of cells that a spreadsheet writer can take over: six rows of
 * headings, one row for each line, and a row of sums. A line's value goes into the one column of
 * its scope, and the three others get an empty cell with a border. The rows, the column letters
 * and the widths are tied to each other by position alone, so a row or column that is added moves
 * the formulas as well.
 */
import type { ErpamCoverageScope } from '@/data/records/ownedGear'
import { coverageScopes, type ErpamLine } from './erpamLines'

export interface ErpamHead {
  policyholder: string
  policyNumber: string
  /** "YYYY-MM-DD" */
  date: string
}

type CellValue =
  | { type: StringConstructor; value: string }
  | { type: NumberConstructor; value: number; format: string }
  | { type: 'Formula'; value: string; format: string }

/**
 * Each part of a value is optional, so that a style alone, such as `grid`, makes an empty cell
 * with a border.
 */
type Cell =
  | (Partial<CellValue> & {
      columnSpan?: number
      rowSpan?: number
      wrap?: boolean
      align?: 'left' | 'center' | 'right'
      alignVertical?: 'top' | 'center'
      fontWeight?: 'bold'
      borderStyle?: 'thin'
      height?: number
    })
  | null

const text = (value: string, style: object = {}): Cell => ({ type: String, value, ...style })
const money = { format: '#,##0.00' }
const grid = { borderStyle: 'thin' } as const
const bold = { fontWeight: 'bold' } as const
/** What a cell that spans several others covers. */
const covered = (count: number): Cell[] => Array<Cell>(count).fill(null)

/**
 * The line breaks in these titles go with the `wrap` and the height of their row.
 */
const scopeTitles: Record<ErpamCoverageScope, string> = {
  stationary: 'stationär',
  'mobile-eu': '"mobil"\nEU inkl. Schweiz',
  'mobile-europe': '"mobil"\ngeographisch Europa',
  'mobile-worldwide': '"mobil"\nweltweit',
}

/** The widths of columns in the insurer's template. */
export const erpamColumnWidths = [0.16, 5.5, 154, 19.8, 30.3, 18.2, 12.2, 15.3, 20.7, 12.2]
/**
 * One letter for each entry of `coverageScopes`, in the same order: A to F hold the position,
 * object, model, serials and year.
 */
const valueColumns = ['G', 'H', 'I', 'J']
/**
 * Counted from 1, after the six rows of headings; it has to change with them.
 */
const firstLine = 7

/** "19.02.26" */
export const erpamDate = (date: string): string =>
  [date.slice(8, 10), date.slice(5, 7), date.slice(2, 4)].join('.')

/** The insurer's own list, which they read in again: its German words and its places stay as they are. */
export function erpamSheet(
  lines: readonly ErpamLine[],
  { policyholder, policyNumber, date }: ErpamHead,
): Cell[][] {
  // Spans A to F, so five covered cells follow. The row of the policy number has nine: the other
  // four lie under the note that reaches down from the row above.
  const wide = (value: string) => text(value, { columnSpan: 6 })
  const note = { ...grid, wrap: true, alignVertical: 'center' }
  // Three lines end in row 9, which makes the first sum `SUM(G7:G9)`.
  const lastLine = firstLine + lines.length - 1
  return [
    [
      text('Geräte- und Zubehör-Liste Elektronikversicherung', { ...bold, columnSpan: 10, align: 'center' }),
      ...covered(9),
    ],
    [
      wide(`Versicherungsnehmer: ${policyholder}`),
      ...covered(5),
      text('Bei "Vorsteuerabzugs-Berechtigung": Netto-Werte angeben.', {
        ...note,
        columnSpan: 4,
        rowSpan: 2,
      }),
      ...covered(3),
    ],
    [wide(`Versicherungsschein-/Policen-Nr. (falls vorhanden): ${policyNumber}`), ...covered(9)],
    [
      wide(`Stand (Datum): ${erpamDate(date)}`),
      ...covered(5),
      text('Werte  je nach Geltungsbereich in die ensprechende Spalte eintragen.', {
        ...note,
        columnSpan: 4,
      }),
      ...covered(3),
    ],
    [
      ...covered(6),
      ...coverageScopes.map((scope) =>
        text(scopeTitles[scope], { ...grid, wrap: true, align: 'center', height: 32 }),
      ),
    ],
    [
      text('Pos.', bold),
      null,
      ...['Objekt', 'Hersteller und Typ', 'Serien-Nr.', 'Anschaffungs-Jahr'].map((title) =>
        text(title, { ...grid, ...bold }),
      ),
      ...coverageScopes.map(() => text('Neuwert in €', { ...grid, ...bold })),
    ],
    ...lines.map((line, index): Cell[] => [
      null,
      { type: Number, value: index + 1, format: '0', ...grid },
      text(line.name, { ...grid, wrap: true }),
      text(line.model, grid),
      text(line.serials || 'n/a', { ...grid, wrap: true }),
      line.year ? { type: Number, value: Number(line.year), format: '0', ...grid } : grid,
      ...coverageScopes.map(
        (scope): Cell =>
          scope === line.scope && line.value !== null
            ? { type: Number, value: line.value, ...money, ...grid }
            : grid,
      ),
    ]),
    [
      text('Gesamtversicherungssumme:', { ...grid, ...bold, columnSpan: 6, align: 'right' }),
      ...covered(5),
      ...valueColumns.map(
        (column): Cell => ({
          type: 'Formula',
          // The library would write a formula with a "=" as a text.
          value: `SUM(${column}${firstLine}:${column}${lastLine})`,
          ...money,
          ...grid,
          ...bold,
        }),
      ),
    ],
  ]
}
