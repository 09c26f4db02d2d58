/** A whole negative number, written the English (-1,234.5) or the German way (-1.234,5). */
const negativeNumber =
  /^\s*-(?:(?:\d+|\d{1,3}(?:,\d{3})+)(?:\.\d+)?|(?:\d+|\d{1,3}(?:\.\d{3})+)(?:,\d+)?)\s*$/

const sign = '[=+@＝＋＠－-]'
const formula = new RegExp(`^\\s*${sign}`)
/** Spreadsheets part cells by what their own settings say, so that any of these can begin one. */
const laterFormula = new RegExp(`([,;\\t\\r\\n])([ "]*${sign}[^,;\\t\\r\\n]*)`, 'g')
const guarded = new RegExp(`(^|[,;\\t\\r\\n])'(?=[\\s"]*${sign})`, 'g')

/** Takes off the apostrophes that kept a cell from running as a formula. */
export const csvUnescapeText = (text: string): string => text.replace(guarded, '$1')

function withoutFormulas(text: string): string {
  if (negativeNumber.test(text)) return text
  const rest = text.replace(laterFormula, (part, separator: string, cell: string) =>
    negativeNumber.test(cell) ? part : `${separator}'${cell}`,
  )
  return formula.test(text) ? `'${rest}` : rest
}

/** One cell of a CSV file: quoted where needed, and never a formula for the program that opens it. */
export function csvEscapeCell(value: unknown, { separator = ',' } = {}): string {
  const text = typeof value === 'number' ? String(value) : withoutFormulas(String(value ?? ''))
  const needsQuotes = text.includes(separator) || /["\r\n]/.test(text)
  return needsQuotes ? `"${text.replaceAll('"', '""')}"` : text
}
