/** A whole negative number, written the English (-1,234.5) or the German way (-1.234,5). */
const negativeNumber =
  /^\s*-(?:(?:\d+|\d{1,3}(?:,\d{3})+)(?:\.\d+)?|(?:\d+|\d{1,3}(?:\.\d{3})+)(?:,\d+)?)\s*$/

/** One cell of a CSV file: quoted where needed, and never a formula for the program that opens it. */
export function csvEscapeCell(value: unknown, { separator = ',' } = {}): string {
  let text = value === undefined || value === null ? '' : String(value)
  if (typeof value !== 'number' && /^\s*[=+@-]/.test(text) && !negativeNumber.test(text)) text = `'${text}`
  const needsQuotes = text.includes(separator) || /["\r\n]/.test(text)
  return needsQuotes ? `"${text.replaceAll('"', '""')}"` : text
}
