import type { Contact } from '@/data/records/contacts'
import { countryName, findCountryCode, readCountry } from '@/shared/utils/countries'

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
/** "20095 Hamburg", "D-20095 Hamburg", "1012 AB Amsterdam" */
const postalLine = /^(?:[A-Z]{1,3}[- ])?(\d{4,6}(?: [A-Z]{2}(?= ))?|\d{3} \d{2}) +(\p{L}.*)$/u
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
}: Partial<Pick<Contact, 'street' | 'houseNumber'>>): string =>
  [street, houseNumber].filter((part) => part?.trim()).join(' ')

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
    .split(/[\r\n,]/)
    .map((part) => part.trim())
    .filter(Boolean)
  if (parts.length > 1) {
    address.countryCode = findCountryCode(parts.at(-1) ?? '', locale)
    address.countryName = countryName(address.countryCode, locale)
    if (address.countryCode) parts.pop()
  }
  const postalPlace = parts.findIndex((part) => postalLine.test(part) && !streetWords.test(part))
  if (postalPlace >= 0) {
    const [, postalCode = '', city = ''] = postalLine.exec(parts[postalPlace] ?? '') ?? []
    Object.assign(address, { postalCode, city: city.trim() })
    parts.splice(postalPlace, 1)
  }
  const [first, ...others] = parts
  if (first) Object.assign(address, splitStreet(first))
  const rest = others.join(' ')
  if (postalPlace >= 0) address.state = rest
  else if (rest) address.street = `${address.street} ${rest}`
  return address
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
