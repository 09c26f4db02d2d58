/** Good enough to tell a typing mistake from an address; whether it exists only its mail server knows. */
const address = /^[^\s@<>()[\]\\,;:"]+@[^\s@<>()[\]\\,;:"]+\.[^\s@<>()[\]\\,;:".]{2,}$/
/** They would end a header of the mail. */
const control = /[\p{Cc}\p{Zl}\p{Zp}]/u

/** Of each field of a mail. */
export const mostRecipients = 10

export const isMailAddress = (text: string): boolean =>
  text.length <= 254 && !control.test(text) && address.test(text)

/** Each element may hold several, parted by commas. The label names the field in what it complains about. */
export function validateRecipients(list: unknown, label: string, required = false): string[] {
  const found = (Array.isArray(list) ? list : []).flatMap((one: unknown) => {
    if (typeof one !== 'string') throw new Error(`${label}: non-string recipient`)
    return one
      .split(',')
      .map((part) => part.trim())
      .filter(Boolean)
  })
  if (required && !found.length) throw new Error(`${label}: at least one recipient required`)
  for (const one of found) {
    if (control.test(one)) throw new Error(`${label}: recipient contains control character (SEC-INV-009)`)
    if (!isMailAddress(one)) throw new Error(`${label}: "${one}" is not a valid email`)
  }
  if (found.length > mostRecipients)
    throw new Error(`${label}: max ${mostRecipients} recipients (got ${found.length})`)
  return found
}
