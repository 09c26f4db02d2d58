/*
 * Looks up the cells of imported rows by field name and reads them as text, days, amounts or
 * rates. The mapping leads from a field to its column, and amounts also need the decimal sign,
 * which is worked out from all rows at the first amount of a field and kept for the rest.
 */
import { cleanCell } from '@/data/invoices/csv/cleanCell'
import { type DecimalSign, decimalSignOf, parseAmount } from '@/shared/utils/parseAmount'
import type { SevdeskMapping } from './columns'
import type { SevdeskTable } from './parseSevdeskCsv'

const pad = (part: string | undefined) => (part ?? '').padStart(2, '0')

/** "2024-08-19" and "19.8.2024", whatever follows; null for all else. */
export function readDay(text: string): string | null {
  const [iso] = /^\d{4}-\d{2}-\d{2}/.exec(text.trim()) ?? []
  if (iso) return iso
  const [, day, month, year] = /^(\d{1,2})\.(\d{1,2})\.(\d{4})/.exec(text.trim()) ?? []
  // Without a match the parts are undefined, their numbers NaN, and each comparison fails, so the
  // result is null. "1.2.2024" becomes "2024-02-01".
  const exists = Number(day) >= 1 && Number(day) <= 31 && Number(month) >= 1 && Number(month) <= 12
  return exists ? `${year}-${pad(month)}-${pad(day)}` : null
}

export type Row = readonly string[]

/** Reads the fields of rows. Whether a point parts cents or thousands says the whole column. */
export function createCells({ rows }: Pick<SevdeskTable, 'rows'>, mapping: SevdeskMapping) {
  const signs = new Map<string, DecimalSign | null>()
  // A field without a column looks at index -1, which gives an empty string, as does a row that is
  // too short.
  const cell = (row: Row, field: string): string => row[mapping[field] ?? -1] ?? ''
  const signOf = (field: string) => {
    const known = signs.get(field)
    // Null is a kept answer too; only undefined means that the column hasn't been looked at.
    if (known !== undefined) return known
    const sign = decimalSignOf(rows.map((row) => cell(row, field)))
    signs.set(field, sign)
    return sign
  }
  return {
    text: (row: Row, field: string): string => cleanCell(cell(row, field)),
    day: (row: Row, field: string): string | null => readDay(cell(row, field)),
    amount: (row: Row, field: string): number | null =>
      parseAmount(cleanCell(cell(row, field)), 'EUR', signOf(field))?.amount ?? null,
    /** A VAT rate in percent, with or without the percent sign. */
    rate: (row: Row, field: string): number | null =>
      parseAmount(cleanCell(cell(row, field)).replace('%', ''), 'EUR', ',')?.amount ?? null,
  }
}

export type Cells = ReturnType<typeof createCells>
