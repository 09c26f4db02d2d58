/*
 * Shows how a contact becomes the renter of a sub-rental, with address text, discount and tax
 * treatment, and how address text is split into its parts again. The functions get plain literals,
 * so each row is a rule of its own.
 */
import { expect, it } from 'vitest'
import { parseAddressText, rentalDiscountOf, renterOf, treatmentOfRenter } from './index'

// A written country wins over the code, and the name follows the customer's language, German by
// default. For DE the line is left out.
it.each([
  [{ countryCode: 'NO' }, 'Havnegata 8\n0150 Oslo\nNorwegen'],
  [{ countryCode: 'NO', customerLanguage: 'en' as const }, 'Havnegata 8\n0150 Oslo\nNorway'],
  [{ countryCode: 'NO', country: 'Norge' }, 'Havnegata 8\n0150 Oslo\nNorge'],
  [{ countryCode: 'DE' }, 'Havnegata 8\n0150 Oslo'],
])('names the country of a renter, whose papers would be German without it: %o', (place, text) => {
  const contact = {
    id: 'c',
    name: 'Fjordlys',
    street: 'Havnegata',
    houseNumber: '8',
    zip: '0150',
    city: 'Oslo',
  }
  expect(renterOf({ ...contact, ...place }).renter_address).toBe(text)
})

it('takes a country alone for no address', () => {
  expect(renterOf({ id: 'c', name: 'Fjordlys', country: 'DE' }).renter_address).toBe('')
})

// The first line after the street that begins with a digit and fits a postal code splits the text.
// "NW1 6XE London" doesn't, so all of it becomes the city and zip stays empty.
it.each([
  ['Kai 3\n80331 Munich\nGermany', { street: 'Kai 3', zip: '80331', city: 'Munich', country: 'Germany' }],
  ['Kai 3\nMunich', { street: 'Kai 3', zip: '', city: 'Munich' }],
  ['Baker Street 10\nNW1 6XE London', { zip: '', city: 'NW1 6XE London' }],
  [
    'c/o Fjordlys\nHavnegata 8\n0150 Oslo\nNorge',
    { street: 'c/o Fjordlys, Havnegata 8', zip: '0150', city: 'Oslo', country: 'Norge' },
  ],
])('takes the renter’s address %j into the address book', (text, address) => {
  expect(parseAddressText(text)).toMatchObject(address)
})

// A percentage of one's own wins even when it is 0; only a missing one falls back to the
// employer's 15.
it.each([
  [{}, 15],
  [{ rental_discount_percent: 0 }, 0],
  [{ customerType: 'consumer' as const }, 0],
])('takes off for somebody of a company with 15 %% who has %j: %d %%', (more, discount) => {
  const company = {
    id: 'k',
    name: 'Kranich Film GmbH',
    type: 'company' as const,
    rental_discount_percent: 15,
  }
  // Only the company's name links the two contacts.
  const person = { id: 'i', name: 'Ida Falk', company: 'Kranich Film GmbH', ...more }
  expect(rentalDiscountOf(person, [company, person])).toBe(discount)
})

// Somebody private is passed on with an empty customer snapshot, so Switzerland never reaches the
// choice of treatment.
it.each([
  [
    'a company in Austria with a VAT ID',
    { type: 'company' as const, countryCode: 'AT', vat_id: 'ATU1' },
    'reverse_charge',
  ],
  ['a company in Switzerland', { type: 'company' as const, countryCode: 'CH' }, 'outside_eu'],
  ['a company in Austria without one', { type: 'company' as const, countryCode: 'AT' }, 'standard'],
  ['somebody in Switzerland', { countryCode: 'CH' }, 'standard'],
  ['a company here', { type: 'company' as const, vat_id: 'DE1' }, 'standard'],
])('taxes a rental to %s as its invoice', (_, more, treatment) => {
  const seller = { countryCode: 'DE', language: 'de' as const, isSmallBusiness: false }
  expect(treatmentOfRenter({ id: 'c', name: 'C', ...more }, [], seller)).toBe(treatment)
})
