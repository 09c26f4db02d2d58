import { emailsOf, isCompany, phonesOf, prefillContactAddress, streetLine } from '@/data/contacts'
import { customerSnapshotFromContact, employerOf, type Home, usualTreatment } from '@/data/invoices'
import type { Contact } from '@/data/records/contacts'
import type { TaxTreatment } from '@/data/records/invoices'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { countryName } from '@/shared/utils/countries'
import { cityWithState, placeLine } from '@/shared/utils/placeLine'

interface AddressParts {
  street: string
  zip: string
  city: string
  country: string
}

const postalLine = /^(\d[\dA-Z-]{1,9})\s+(.+)$/i

/**
 * An address as it stands on a letter: the street, the city with its postal code, the country. Above the street there may be a
 * line for "c/o", or for the house.
 */
export function parseAddressText(text: unknown): AddressParts | null {
  const lines = typeof text === 'string' ? text.split('\n').flatMap((line) => line.trim() || []) : []
  if (!lines.length) return null
  const second = Math.max(
    1,
    lines.findIndex((line, index) => index > 0 && postalLine.test(line)),
  )
  const [place = '', country = ''] = lines.slice(second)
  const [, zip = '', city = place] = postalLine.exec(place) ?? []
  return { street: lines.slice(0, second).join(', '), zip, city, country }
}

/** Some contacts have the code of their country alone. An address without a country counts as German. */
const countryOf = (code: string, { customerLanguage = 'de' }: Partial<Contact>): string =>
  code === 'DE' ? '' : countryName(code, customerLanguage)

/** The address of a contact as text, also of older ones that have it in one line. A country alone is no address. */
export function addressTextOf(contact: Partial<Contact>): string {
  const { street, houseNumber, zip, city, state, country, countryCode } = prefillContactAddress(contact)
  const place = placeLine({ postalCode: zip, city: cityWithState(city, state, countryCode), countryCode })
  const lines = [streetLine({ street, houseNumber, countryCode }), place].filter((line) => line.trim())
  return lines.length ? [...lines, country || countryOf(countryCode, contact)].filter(Boolean).join('\n') : ''
}

/** What a sub-rental says of its renter, taken from the address book. */
export const renterOf = (contact: Contact) => ({
  contact_id: contact.id,
  renter_name: contact.name,
  renter_email: emailsOf(contact)[0] ?? '',
  renter_contact: phonesOf(contact)[0] ?? '',
  renter_address: addressTextOf(contact),
  renter_vat_id: contact.vat_id ?? '',
})

/** Empties what a sub-rental has from a renter, once somebody else is named. What was typed since stays. */
export const withoutRenter = (
  rental: Partial<RentalTransaction>,
  contact: Contact,
): Partial<RentalTransaction> =>
  Object.fromEntries(
    Object.entries(renterOf(contact)).flatMap(([field, value]) =>
      value && rental[field as keyof RentalTransaction] === value ? [[field, '']] : [],
    ),
  )

/** The percentage that a customer gets off rentals. Whoever works for a company has its terms. */
export const rentalDiscountOf = (contact: Contact | undefined, contacts: readonly Contact[]): number =>
  contact?.rental_discount_percent ?? employerOf(contact, contacts)?.rental_discount_percent ?? 0

/**
 * How rentals to a contact are taxed, as their invoices will be. Who may rent privately abroad is taxed as at home: their
 * invoice asks.
 */
export function treatmentOfRenter(
  contact: Contact | undefined,
  contacts: readonly Contact[],
  seller: Home & Parameters<typeof usualTreatment>[1],
): TaxTreatment {
  const isBusiness =
    !!contact &&
    (isCompany(contact) ||
      contact.customerType === 'business' ||
      !!contact.vat_id?.trim() ||
      !!employerOf(contact, contacts))
  const customerSnapshot = isBusiness ? customerSnapshotFromContact(contact, contacts, seller) : {}
  return usualTreatment({ customerSnapshot }, seller)
}

/** What the form knows better than the address book; null where that is nothing. */
export function contactUpdateOf(
  { renter_vat_id, renter_address }: Pick<RentalTransaction, 'renter_vat_id' | 'renter_address'>,
  contact: Contact,
): Partial<Contact> | null {
  const vatId = renter_vat_id?.trim()
  const address = renter_address?.trim()
  const isOtherVatId = !!vatId && vatId !== contact.vat_id?.trim()
  const isOtherAddress = !!address && address !== addressTextOf(contact)
  const isStructured = [contact.street, contact.zip, contact.city, contact.country].some((part) =>
    part?.trim(),
  )
  // A known address stays: this one may be where the gear goes.
  const place = isStructured ? { location: address } : parseAddressText(address)
  const isKnown = isStructured && address === contact.location?.trim()
  const update = { ...(isOtherVatId && { vat_id: vatId }), ...(isOtherAddress && !isKnown && place) }
  return Object.keys(update).length ? update : null
}

/** Another renter has another discount. Lines that were given one of their own keep it, and so do those of a project. */
export const withRenterDiscount = (
  items: readonly RentalTransactionItem[],
  before: number,
  after = 0,
): RentalTransactionItem[] =>
  items.map((line) =>
    !line.linked_from_project && (line.discount || 0) === before ? { ...line, discount: after } : line,
  )
