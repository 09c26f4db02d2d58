/** Upper case, without blanks. */
export const normalizeIban = (value: unknown): string =>
  typeof value === 'string' ? value.replace(/\s+/g, '').toUpperCase() : ''

export const isIbanShape = (value: unknown): boolean =>
  /^[A-Z]{2}\d{2}[A-Z0-9]{1,30}$/.test(normalizeIban(value))

/** Whether the check digits are right: they find a wrong digit, and two that changed places. */
export function isValidIban(value: unknown): boolean {
  if (!isIbanShape(value)) return false
  const iban = normalizeIban(value)
  let rest = 0
  for (const letter of iban.slice(4) + iban.slice(0, 4)) {
    const digits = Number.parseInt(letter, 36)
    rest = (rest * (digits > 9 ? 100 : 10) + digits) % 97
  }
  return rest === 1
}
