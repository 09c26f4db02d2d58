/** Whether a text is a number, such as an IBAN, and no words. */
const isNumber = (text: string) => text.replace(/\D/g, '').length > text.replace(/\P{L}/gu, '').length

/** A text for a field with so many places. Numbers are copied with blanks, for which a form has none; names need theirs. */
export const fitField = (text: string, places = Number.POSITIVE_INFINITY): string =>
  text.length > places ? (isNumber(text) ? text.replace(/\s/g, '') : text).slice(0, places) : text
