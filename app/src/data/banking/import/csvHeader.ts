import { bankPresets, columnsIn } from './presets'

const named = (...targets: ('bookingDate' | 'amount' | 'debitColumn' | 'creditColumn')[]) =>
  bankPresets.flatMap(({ mapping }) => targets.flatMap((target) => mapping[target]?.toLowerCase() ?? []))

const dateNames = new Set([
  ...named('bookingDate'),
  'buchungsdatum',
  'datum',
  'date',
  'booking date',
  'transaction date',
  'buchungstag',
  'buchung',
])
const amountNames = new Set([
  ...named('amount', 'debitColumn', 'creditColumn'),
  'betrag',
  'umsatz',
  'amount',
  'soll',
  'haben',
  'debit',
  'credit',
  'belastung',
  'gutschrift',
])
const otherNames = new Set([
  ...bankPresets.flatMap(({ mapping }) => columnsIn(mapping).map((name) => name.toLowerCase())),
  'verwendungszweck',
  'währung',
  'currency',
  'purpose',
  'counterparty',
  'name',
  'description',
  'value date',
  'empfänger',
  'auftraggeber',
  'auftraggeber/empfänger',
  'end-to-end id',
  'counterparty iban',
])
const mostLines = 25

/** Tab, semicolon or comma: the first line that has three of one decides. */
export function sniffDelimiter(text: string): string {
  const lines = text
    .split('\n', 200)
    .filter((line) => line.trim())
    .slice(0, 5)
  const count = (line: string, sign: string) => line.split(sign).length - 1
  for (const line of lines) {
    for (const sign of ['\t', ';', ',']) {
      if (count(line, sign) >= 3) return sign
    }
  }
  const totalOf = (sign: string) => lines.reduce((sum, line) => sum + count(line, sign), 0)
  return [',', '\t'].reduce((best, sign) => (totalOf(sign) > totalOf(best) ? sign : best), ';')
}

const cellsOf = (line: string, delimiter: string) =>
  line
    .split(delimiter)
    .map((cell) => cell.trim().replace(/^"/, '').replace(/"$/, '').trim())
    .filter(Boolean)

/** "Gutschrift in CHF" and "Betrag (CHF)" are names of columns like those without a currency. */
const withoutCurrency = (cell: string) => cell.replace(/ (?:in [a-z]{3}|\([a-z]{3}\))$/, '')

/** A line about the account has names of columns too, such as "IBAN;Währung", but neither day nor amount. */
export function isHeader(row: readonly string[]): boolean {
  const cells = row.map((cell) => withoutCurrency(cell.toLowerCase()))
  const known = cells.filter((cell) => dateNames.has(cell) || amountNames.has(cell) || otherNames.has(cell))
  return known.length >= 2 && known.some((cell) => dateNames.has(cell) || amountNames.has(cell))
}

/** The text from the names of the columns on: banks put account and balance above them. */
export function findCsvHeaderRow(text: string, delimiter: string): { text: string; skippedLines: number } {
  const lines = text.split(/\r?\n/, mostLines)
  const place = lines.findIndex(
    (line) => line.trim() && isHeader(cellsOf(line.replace(/^\uFEFF/, ''), delimiter)),
  )
  if (place <= 0) return { text, skippedLines: 0 }
  return { text: text.split(/\r?\n/).slice(place).join('\n'), skippedLines: place }
}
