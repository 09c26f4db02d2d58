import { csvEscapeCell } from '../security/csvEscape'

/** The text of a CSV file. Spreadsheet programs need `csvBlob` around it to read umlauts. */
export function buildCsv(
  header: readonly unknown[],
  rows: readonly (readonly unknown[])[],
  { separator = ',' } = {},
): string {
  return [header, ...rows]
    .map((row) => row.map((cell) => csvEscapeCell(cell, { separator })).join(separator))
    .join('\r\n')
}

/**
 * How spreadsheet programs in a language want a table: German ones part cells by semicolons, and take "19.99" for a day in
 * September. What other programs read has one form for all.
 */
export function spreadsheetForm(locale = 'en') {
  const isGerman = locale.startsWith('de')
  return {
    separator: isGerman ? ';' : ',',
    figure: (value: number | string) => (isGerman ? String(value).replace('.', ',') : String(value)),
  }
}

/** A CSV file; its byte-order mark tells spreadsheet programs that the text is UTF-8. */
export const csvBlob = (text: string): Blob => new Blob(['\uFEFF', text], { type: 'text/csv;charset=utf-8' })
