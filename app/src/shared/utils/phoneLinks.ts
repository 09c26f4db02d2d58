/** The digits that a phone dials: of "+49 (0)171 392" the 0 in brackets is for calls within the country alone. */
function dialled(phone: string): string {
  const [number = phone] = /[+\d(][+\d\s()/.–-]*\d/.exec(phone) ?? []
  // Of "0171 1 / 0172 2" the first: within a number nothing begins with a zero behind a slash.
  const [first = number] = number.split(/\/\s*(?=[0+])/)
  return first.replace(/^((?:\+|00).*?)\(0\)/, '$1').replace(/[^+\d]/g, '')
}

export const callLink = (phone: string): string => `tel:${dialled(phone)}`
export const messageLink = (phone: string): string => `sms:${dialled(phone)}`
