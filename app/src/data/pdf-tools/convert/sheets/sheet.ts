import type { Chart } from '../charts/chart'
import type { PageEdges } from './pageEdges'

export interface SheetCell {
  text: string
  /** Whether the cell stands on the right, and is never broken. */
  isNumber?: boolean
}

export interface SheetRow {
  /** The row's number as the workbook counts it, from 1. */
  number: number
  /** The cells by their columns; empty ones are left out. */
  cells: ReadonlyMap<number, SheetCell>
}

export interface Sheet {
  name: string
  /** The rows that say something. */
  rows: readonly SheetRow[]
  /** What text boxes say, which lie above the cells. */
  notes: readonly string[]
  charts: readonly Chart[]
  edges: PageEdges
  isUnreadable?: boolean
}
