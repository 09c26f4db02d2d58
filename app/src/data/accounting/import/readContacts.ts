/*
 * Turns table rows into contacts, sorting them into new ones and details that known ones lacked.
 * Each row becomes a set of fields, which the directory matches against the contacts in the books
 * and those added from earlier rows. A match only has its gaps filled, so values already there win
 * over the file. Nothing is written here: new records and additions go back to the caller once the
 * generator has run to its end.
 */
import { isCompany, plainEmail, plainName, withReach } from '@/data/contacts/people'
import type { Contact } from '@/data/records/contacts'
import { readCountry } from '@/shared/utils/countries'
import { type Cells, createCells, type Row } from './cells'
import type { SevdeskMapping } from './columns'
import type { SevdeskTable } from './parseSevdeskCsv'
import { importedId } from './readInvoices'
import { createReading, type ImportContext, type Reading } from './reading'

type Fields = Omit<Contact, 'id'>

function contactOf(row: Row, { text }: Cells): Fields {
  const person = [text(row, 'givenName'), text(row, 'surname')].filter(Boolean).join(' ')
  const organisation = text(row, 'organisation')
  const country = text(row, 'country')
  const phones = [text(row, 'phone'), text(row, 'mobile')].filter(Boolean)
  // "Ann Lee" with organisation "Acme" keeps Acme as her company; a row with Acme alone uses it as
  // the name and gets none.
  const fields = {
    customerNumber: text(row, 'customerNumber'),
    street: text(row, 'street'),
    zip: text(row, 'zip'),
    city: text(row, 'city'),
    country,
    countryCode: readCountry(country),
    vat_id: text(row, 'vatId'),
    notes: text(row, 'notes'),
    company: person && organisation !== person ? organisation : '',
  }
  // Empty cells leave no key at all.
  return {
    ...Object.fromEntries(Object.entries(fields).filter(([, value]) => value)),
    name: person || organisation,
    type: person ? 'person' : 'company',
    ...withReach([text(row, 'email')], phones),
  }
}

/** A company and the people who work there may share a number or an address, and stay apart. */
const areAlike = (one: Fields, other: Fields): boolean =>
  isCompany(one) ? !other.company : !one.company || !isCompany(other)

/** Finds who is known already: by customer number, then by mail, then by name. */
function createDirectory(contacts: readonly Contact[]) {
  // Strongest key first, as find goes by this order; the prefixes keep a number from matching an
  // equal name.
  const keysOf = ({ customerNumber, email, name }: Fields) => [
    customerNumber?.trim() && `number ${customerNumber.trim()}`,
    plainEmail(email) && `mail ${plainEmail(email)}`,
    plainName(name) && `name ${plainName(name)}`,
  ]
  // Lists, because a company and its people can share a key.
  const byKey = new Map<string, Contact[]>()
  const add = (contact: Contact) => {
    for (const key of keysOf(contact)) {
      if (key) byKey.set(key, [...(byKey.get(key) ?? []), contact])
    }
  }
  for (const contact of contacts) {
    if (!contact.merged) add(contact)
  }
  // A key whose contacts are all unlike the row doesn't end the search: the next key is tried.
  const find = (fields: Fields): string | undefined => {
    for (const key of keysOf(fields)) {
      const found = key && byKey.get(key)?.find((contact) => areAlike(fields, contact))
      if (found) return found.id
    }
    return undefined
  }
  return { add, find }
}

/**
 * Also true of 0 and false.
 */
const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)

/** What a contact still lacks and the file knows. */
const additions = (contact: Contact, fields: Fields): Partial<Contact> =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([field, value]) => field !== 'type' && !isEmpty(value) && isEmpty(contact[field as keyof Contact]),
    ),
  )

export interface ContactReading extends Reading<Contact> {
  /** Known contacts with what they lacked. */
  additions: ReadonlyMap<string, Partial<Contact>>
}

export function* readContacts(
  table: SevdeskTable,
  mapping: SevdeskMapping,
  context: ImportContext & { contacts: readonly Contact[] },
): Generator<void, ContactReading> {
  const cells = createCells(table, mapping)
  const { warn, skip, end } = createReading<Contact>()
  const directory = createDirectory(context.contacts)
  const known = new Map(context.contacts.map((contact) => [contact.id, contact]))
  const added = new Map<string, Contact>()
  const merged = new Map<string, Partial<Contact>>()
  for (const row of table.rows) {
    // Before each row, so that the caller can pause or stop a long import.
    yield
    const fields = contactOf(row, cells)
    if (!fields.name) {
      warn('no-name', fields.email || fields.customerNumber || '—')
      continue
    }
    // An id, as added may hold a newer copy than the directory.
    const id = directory.find(fields)
    const twin = id === undefined ? undefined : added.get(id)
    const existing = id === undefined ? undefined : known.get(id)
    if (twin) added.set(twin.id, { ...twin, ...additions(twin, fields) })
    else if (existing) {
      const given = merged.get(existing.id)
      // Earlier rows win: if the first brings the city Bonn and the next Köln, Bonn stays.
      const more = { ...given, ...additions({ ...existing, ...given }, fields) }
      if (Object.keys(more).length) merged.set(existing.id, more)
      // Counts as a duplicate even if it filled gaps; a repeat of a new contact doesn't.
      skip()
    } else {
      const contact: Contact = {
        ...fields,
        id: importedId('contact', context, fields.customerNumber, fields.email, fields.name, fields.company),
        importedFrom: 'sevdesk',
        importBatchId: context.batchId,
      }
      added.set(contact.id, contact)
      // Lets later rows of the file find this contact.
      directory.add(contact)
    }
  }
  // New contacts were gathered in added, where later rows could still change them, so they replace
  // the empty records of end().
  return { ...end(), records: [...added.values()], additions: merged }
}
