/** A text for a field with so many places: an IBAN is copied with blanks, for which a form has none. */
export const fitField = (text: string, places = Number.POSITIVE_INFINITY): string =>
  text.length > places ? text.replace(/\s/g, '').slice(0, places) : text
