import type { TableCell } from 'pdfmake/interfaces'
import { isRecord } from '@/shared/utils/plain'

/** Makes a part, and all that stands in it, a heading of what follows: no page ends with it, as `isLeftBehind` says. */
export function keepWithNext<Part>(part: Part): Part {
  if (Array.isArray(part)) return part.map(keepWithNext) as Part
  if (!isRecord(part)) return (part ? { text: part, headlineLevel: 1 } : part) as Part
  return { ...part, headlineLevel: 1, ...('stack' in part && { stack: keepWithNext(part.stack) }) }
}

/** The same for some rows of a table, without its first one, which stands and falls with the head. */
export const keepRowsWithNext = (
  rows: readonly TableCell[][],
  from = rows.length - 1,
  to = rows.length,
): TableCell[][] =>
  rows.map((row, index) => (index > 0 && index >= from && index < to ? row.map(keepWithNext) : row))
