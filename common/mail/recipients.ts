/** Tells a typing mistake from an address. Whether the address exists, only its mail server knows. */
const address = /^[^\s@<>()[\]\\,;:"]+@[^\s@<>()[\]\\,;:"]+\.[^\s@<>()[\]\\,;:".]{2,}$/
/** Signs that would end a header of the mail. */
const control = /[\p{Cc}\p{Zl}\p{Zp}]/u

/** How many addresses each field of a mail may hold. */
export const mostRecipients = 10

export const isMailAddress = (text: string): boolean =>
  text.length <= 254 && !control.test(text) && address.test(text)

/** Answers the addresses of a field, whose entries may hold several with commas between. Errors begin with `label`. */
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
