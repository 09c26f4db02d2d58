/*
 * Builds the names and address lines of seller and customer as plain strings, without blanks. Both
 * sides share the same place logic, and the customer is first merged from two records, so that
 * other code asking for a customer's number or name sees the same person as the address.
 */
import { countryName } from '@/shared/utils/countries'
import { placeLine } from '@/shared/utils/placeLine'
import type { ComposerCustomer, ComposerPayload, ComposerSeller } from './composerPayload'

const filled = (lines: readonly (string | undefined)[]): string[] =>
  lines.map((line) => line?.trim() ?? '').filter(Boolean)

type Address = Pick<ComposerCustomer, 'street' | 'postalCode' | 'city' | 'countryCode' | 'address'>

/** Street and place, with the country where a letter leaves its own. */
function placeLines(
  { street, postalCode, city, countryCode, address }: Address,
  homeCountry: string | undefined,
  locale: string,
): string[] {
  // A missing home country counts as DE, and a customer without a country counts as at home. A
  // customer in AT thus gets a country line from a seller in DE, or from one without a country.
  const isAbroad = !!countryCode && countryCode !== (homeCountry || 'DE')
  const place = placeLine({ postalCode, city, countryCode: countryCode || homeCountry })
  const known = place ? [street, place] : (address ?? street ?? '').split('\n')
  return filled([...known, isAbroad ? countryName(countryCode, locale) : ''])
}

export const sellerName = ({ companyName, name, contactPerson }: ComposerSeller = {}): string =>
  companyName || name || contactPerson || ''

export const sellerLines = (seller: ComposerSeller = {}, locale = 'de'): string[] =>
  filled([sellerName(seller), ...placeLines(seller, seller.countryCode, locale)])

/** What one of the two records of a customer lacks, the other one says. */
export function customerOf({ customerSnapshot, customer }: ComposerPayload): ComposerCustomer {
  // Blank values are dropped before the merge, since they would otherwise overwrite good ones: a
  // snapshot with city '' leaves the customer's 'Wien' standing, while a filled city in the
  // snapshot wins.
  const known = Object.entries(customerSnapshot ?? {}).filter(([, value]) => value)
  return { ...customer, ...Object.fromEntries(known) }
}

export function customerLines(payload: ComposerPayload, locale: string): string[] {
  const customer = customerOf(payload)
  const place = placeLines(customer, payload.profile?.countryCode, locale)
  return filled([customer.name, customer.contact === customer.name ? '' : customer.contact, ...place])
}
