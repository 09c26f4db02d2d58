/** Flattens a text for plain one-line columns: no line breaks, no markup, no formula. */
export function sanitizeCsvText(value: unknown): string {
  const text = String(value ?? '')
    .replace(/[\r\n]/g, ' ')
    .replace(/[<>&"']/g, '_')
  return /^[=+\-@\t＝＋－＠]/.test(text) ? `'${text}` : text
}
