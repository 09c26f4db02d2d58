import type { Contact } from '@/data/records/contacts'
import { countryName, findCountryCode, readCountry } from '@/shared/utils/countries'
import { hasNumberFirst } from '@/shared/utils/placeLine'

export interface ParsedAddress {
  street: string
  houseNumber: string
  postalCode: string
  city: string
  state: string
  countryCode: string
  countryName: string
}

const longest = 500
/** "20095 Hamburg", "D-20095 Hamburg", "1012 AB Amsterdam", "00-123 Warszawa" */
const postalLine =
  /^(?:([A-Z]{1,3})[- ])?(\d{4,6}(?: [A-Z]{2}(?= ))?|\d{3} \d{2}|\d{2}-\d{3}|\d{4}-\d{3}) +(\p{L}.*)$/u
/** "London NW1 6XE", "New York NY 10118", "Toronto ON M5H 2N2". The city may stand before it, in a line or part of its own. */
const postalEnd =
  /^(?:(\p{L}.*?),? +)??(?:([A-Z]{2}) +(?=\d{5}|[A-Z]\d[A-Z] ))?([A-Z]{1,2}\d[A-Z\d]? \d[A-Z]{2}|\d{5}(?:-\d{4})?|[A-Z]\d[A-Z] \d[A-Z]\d)$/u
/** These have numbers of their own. */
const otherNumbers = /^(?:postfach|p\.? ?o\.? ?box|suite|room|raum|halle|unit)\b/i
/** Before a postal code stands what cars have. */
const carCodes: Record<string, string> = {
  A: 'AT',
  B: 'BE',
  D: 'DE',
  E: 'ES',
  F: 'FR',
  FL: 'LI',
  H: 'HU',
  I: 'IT',
  L: 'LU',
  N: 'NO',
  P: 'PT',
  S: 'SE',
}
/** A line with the number before its street, as in "1600 Pennsylvania Avenue". */
const streetWords =
  /\b(street|st|avenue|ave|road|rd|boulevard|blvd|drive|dr|lane|ln|way|court|ct|place|rue|via)\b/i
/** "Große Elbstraße 145 b", "Kai 3-5" */
const numberedStreet = /^(.*\p{L}.*?) +(\d+ *[a-z]?(?: *[-–/] *\d+ *[a-z]?)?)$/iu

export const splitStreet = (line: string): { street: string; houseNumber: string } => {
  const [, street = '', number = ''] = numberedStreet.exec(line) ?? []
  return street
    ? { street: street.trim(), houseNumber: number.replace(/\s/g, '') }
    : { street: line, houseNumber: '' }
}

/** Street and number as they stand on a letter. */
export const streetLine = ({
  street,
  houseNumber,
  countryCode,
}: Partial<Pick<Contact, 'street' | 'houseNumber' | 'countryCode'>>): string =>
  (hasNumberFirst(countryCode) ? [houseNumber, street] : [street, houseNumber])
    .filter((part) => part?.trim())
    .join(' ')

/** "8001 Zürich, CH": behind five digits most codes are provinces of Italy, such as "55100 Lucca, LU". */
const isCodeBehind = (postalCode: string) =>
  /^\d{5}$/.test(postalCode) ? /^(?:DE|ES|FR|IT)$/ : /^(?:AT|BE|CH|DK|HU|LI|LU|NL|NO|PL|PT|SI)$/

/** "Kai 3 20095 Hamburg", without a comma */
const inOneLine = /^(.*\p{L}.* \d+ ?[a-z]?) ((?:[A-Z]{1,2}[- ])?\d{5} \p{L}.*)$/u

/** Takes apart what somebody wrote in one line, or copied from a letter. */
export function parseAddress(text: unknown, locale = 'en'): ParsedAddress {
  const address: ParsedAddress = {
    street: '',
    houseNumber: '',
    postalCode: '',
    city: '',
    state: '',
    countryCode: '',
    countryName: '',
  }
  if (typeof text !== 'string') return address
  const parts = text
    .slice(0, longest)
    .trim()
    .replace(inOneLine, '$1,$2')
    .split(/[\r\n,]/)
    .map((part) => part.trim())
    .filter(Boolean)
  if (parts.length > 1) {
    address.countryCode = findCountryCode(parts.at(-1) ?? '', locale)
    address.countryName = countryName(address.countryCode, locale)
    if (address.countryCode) parts.pop()
  }
  const place = parts.findIndex((part) => postalLine.test(part) && !streetWords.test(part))
  const end =
    place < 0
      ? parts.findIndex((part, index) => index > 0 && postalEnd.test(part) && !otherNumbers.test(part))
      : -1
  let before = parts
  if (place >= 0) {
    const [, car = '', postalCode = '', city = ''] = postalLine.exec(parts[place] ?? '') ?? []
    Object.assign(address, { postalCode, city: city.trim() })
    if (!address.countryCode && car) {
      address.countryCode = carCodes[car] ?? readCountry(car, locale)
      address.countryName = countryName(address.countryCode, locale)
    }
    before = parts.slice(0, place)
    address.state = parts.slice(place + 1).join(' ')
    if (!address.countryCode && isCodeBehind(postalCode).test(address.state)) {
      address.countryCode = address.state
      address.countryName = countryName(address.countryCode, locale)
      address.state = ''
    }
  } else if (end > 0) {
    const [, city, state = '', postalCode = ''] = postalEnd.exec(parts[end] ?? '') ?? []
    const isCityBefore = !city && end > 1
    Object.assign(address, { postalCode, state, city: city ?? (isCityBefore ? parts[end - 1] : '') })
    before = parts.slice(0, isCityBefore ? end - 1 : end)
  }
  // Whoever writes "c/o" or the house in a line of its own has a street of two.
  if (address.postalCode) Object.assign(address, splitStreet(before.join(', ')))
  else if (before.length > 1) address.street = before.join(' ')
  else Object.assign(address, splitStreet(before[0] ?? ''))
  return address
}

/** Takes apart an address as it stands on a letter: its last line is the city, also without a postal code. */
export function parseLetterAddress(text: string, locale = 'en'): ParsedAddress {
  const lines = text.split('\n').flatMap((line) => line.trim() || [])
  const countryCode = lines.length > 1 ? readCountry(lines.at(-1) ?? '', locale) : ''
  if (countryCode) lines.pop()
  const address = parseAddress(lines.join('\n'), locale)
  if (countryCode) Object.assign(address, { countryCode, countryName: countryName(countryCode, locale) })
  if (address.postalCode || lines.length < 2) return address
  return { ...address, city: lines.pop() ?? '', ...splitStreet(lines.join(', ')) }
}

export interface PrefilledAddress
  extends Required<
    Pick<Contact, 'street' | 'houseNumber' | 'zip' | 'city' | 'state' | 'country' | 'countryCode'>
  > {
  /** Something was read out of older texts: worth a look before it is saved. */
  prefilled: boolean
}

/** The address as the editor shows it. Older contacts have it in one line. */
export function prefillContactAddress(
  contact: Partial<Contact> | null | undefined,
  locale = 'en',
): PrefilledAddress {
  const {
    street = '',
    houseNumber = '',
    zip = '',
    city = '',
    state = '',
    country = '',
    countryCode = '',
  } = contact ?? {}
  const result = { street, houseNumber, zip, city, state, country, countryCode, prefilled: false }
  const isEmpty = ![street, houseNumber, zip, city, state, countryCode].some((part) => part.trim())
  if (isEmpty && contact?.address?.trim()) {
    const { postalCode, countryName: name, ...parsed } = parseAddress(contact.address, locale)
    Object.assign(result, parsed, { zip: postalCode, country: name || country, prefilled: true })
  } else if (!houseNumber && street) {
    const split = splitStreet(street.trim())
    if (split.houseNumber) Object.assign(result, split, { prefilled: true })
  }
  if (!result.countryCode && result.country) {
    result.countryCode = readCountry(result.country, locale)
    result.prefilled ||= Boolean(result.countryCode)
  }
  return result
}
