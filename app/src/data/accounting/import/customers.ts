/*
 * Turns what an invoice row says about its customer into a snapshot, with the matching contact's
 * data where there is one. The map from contactsByNumber has to exist before customerOf reads the
 * first row, as the customer number alone decides whether a contact is found there. Where a row
 * has only an address, nameInAddress cuts a name out of it. createContactMatch is the other way
 * in, for rows without a number: it compares the beginning of the address with known names and
 * falls back on the same cut.
 */
import { plainName } from '@/data/contacts/people'
import type { Contact } from '@/data/records/contacts'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { readCountry } from '@/shared/utils/countries'
import type { Cells, Row } from './cells'

const legalForm =
  /^.*?\b(?:gmbh(?: & co\. ?kg)?|ug(?: \(haftungsbeschränkt\))?|ag|kg|ohg|gbr|e\. ?k\.|e\. ?v\.|ltd\.?|inc\.?|llc|s\.?a\.?r\.?l\.?|b\.?v\.?)(?=[\s,;]|$)/i
const street =
  /\s+(?:(?:am|an der|im|in der|zum|zur|auf dem|alte[rn]?|große|neue[rn]?)\s)?\S*(?:stra(?:ß|ss)e|str\.|weg|platz|allee|gasse|ring|damm|ufer|chaussee|markt|hof|street|road|avenue)(?=[\s,;]|$).*$/i
/**
 * Without a legal form, street or number to cut at, the whole first part would pass as the name,
 * so it ends here.
 */
const longestName = 80

/** The name at the beginning of an address that stands in one line. */
export function nameInAddress(text: string): string {
  const [first = ''] = text.trim().split(/[\r\n,;]/)
  // The match is lazy and ends at the first legal form: "Kranich Film GmbH Große Elbstraße 145"
  // gives "Kranich Film GmbH".
  const [company] = legalForm.exec(first) ?? []
  // Only without a legal form is the street cut off, then all from the first word that begins with
  // a digit: "Ida Falk Am Weg 3 25813 Husum" leaves "Ida Falk".
  const name = company ?? first.replace(street, '').replace(/\s+\d.*$/, '')
  return (name.trim() || first.trim()).replace(/\s+/g, ' ').slice(0, longestName)
}

const shortestName = 3

/** Finds the contact whose name an address begins with; of several the longest. */
export function createContactMatch(contacts: readonly Contact[]) {
  const named = contacts
    .flatMap((contact) =>
      [contact.company, contact.name].map((given) => ({ contact, given: plainName(given) })),
    )
    .filter(({ given }) => given.length >= shortestName)
  return (text: string): { contactId: string | null; name: string; resolved: boolean } => {
    const wanted = plainName(text)
    let best: (typeof named)[number] | undefined
    for (const candidate of named) {
      const { given } = candidate
      // Of two equally long names the first in the list stays.
      if (given.length <= (best?.given.length ?? 0) || !wanted.startsWith(given)) continue
      // The name has to end where a word ends, or "Kranich Film" would be found in "Kranich
      // Filmhaus".
      if (!/^[\p{L}\p{N}]/u.test(wanted.slice(given.length))) best = candidate
    }
    return best
      ? { contactId: best.contact.id, name: best.contact.name.trim(), resolved: true }
      : { contactId: null, name: nameInAddress(text), resolved: false }
  }
}

/** The customer as the invoice names them. Exports have only their number and an address in one line. */
export function customerOf(
  row: Row,
  { text }: Cells,
  byNumber: ReadonlyMap<string, Contact>,
  home = 'DE',
): { resolved: boolean; snapshot: CustomerSnapshot } {
  const customerNumber = text(row, 'customerNumber')
  const contact = byNumber.get(customerNumber)
  const same = { customerNumber, customerType: 'business', customerLanguage: 'de' } as const
  const named = text(row, 'country')
  const country = named ? readCountry(named) : home
  if (contact) {
    return {
      resolved: true,
      snapshot: {
        ...same,
        name: contact.name.trim() || contact.company?.trim() || '—',
        email: contact.email ?? '',
        street: [contact.street, contact.houseNumber].filter(Boolean).join(' '),
        postalCode: contact.zip ?? '',
        city: contact.city ?? '',
        countryCode: contact.countryCode || country,
        ustIdNr: contact.vat_id ?? '',
        contactId: contact.id,
      },
    }
  }
  const name = text(row, 'customerName') || nameInAddress(text(row, 'recipientAddress')) || '—'
  const nothing = { email: '', street: '', postalCode: '', city: '', ustIdNr: '' }
  return { resolved: false, snapshot: { ...same, ...nothing, name, countryCode: country } }
}

/**
 * Merged contacts and those without a number are left out; of two with the same number the later
 * one wins.
 */
export const contactsByNumber = (contacts: readonly Contact[]): ReadonlyMap<string, Contact> =>
  new Map(
    contacts.flatMap((contact) =>
      contact.customerNumber?.trim() && !contact.merged ? [[contact.customerNumber.trim(), contact]] : [],
    ),
  )
