import type { Issuer } from '@/data/companies'
import {
  type AddressBook,
  clientContactOf,
  emailsOf,
  isCompany,
  parseLetterAddress,
  plainName,
  prefillContactAddress,
  streetLine,
} from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import type { ContractFormData } from '@/data/records/contracts'
import type { CustomerSnapshot, Invoice } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { readCountry } from '@/shared/utils/countries'
import { cityWithState } from '@/shared/utils/placeLine'
import type { Project } from '@/types'
import { normalizeCompanyName } from '../eInvoiceDirection'

type Contacts = readonly Contact[]

/** The business that writes, for customers of whom nobody has noted a country or a language. */
export type Home = Pick<Issuer, 'countryCode' | 'language'>
const germany: Home = { countryCode: 'DE', language: 'de' }

/** People write "Fjordlys Film", where the address book has "Fjordlys Film GmbH". */
function companyNamed(contacts: Contacts, name: string | undefined): Contact | undefined {
  const wanted = normalizeCompanyName(name)
  const found = wanted
    ? contacts.filter((contact) => isCompany(contact) && normalizeCompanyName(contact.name) === wanted)
    : []
  return found.find((contact) => contact.name === name) ?? (found.length === 1 ? found[0] : undefined)
}

/** The company for which somebody works, where the address book has it. Whoever buys privately is no part of it. */
export const employerOf = (contact: Contact | undefined, contacts: Contacts): Contact | undefined =>
  contact && !isCompany(contact) && contact.customerType !== 'consumer'
    ? companyNamed(contacts, contact.company?.trim())
    : undefined

/** Two letters. Nothing where somebody named a country that nobody knows: they are asked before the number. */
function countryCodeOf(
  { country = '', countryCode = '' }: Pick<Contact, 'country' | 'countryCode'>,
  home: Home,
): string {
  const told = countryCode.trim() || country.trim()
  return told ? readCountry(told) : home.countryCode
}

const hasAddress = ({ street, zip, city, address }: Contact): boolean => !!(street || zip || city || address)

/** The buyer as papers name them. Whoever works for a company is billed there, and named below it. */
export function customerSnapshotFromContact(
  contact: Contact,
  contacts: Contacts = [],
  home = germany,
): CustomerSnapshot {
  const isConsumer = contact.customerType === 'consumer'
  const employer = isConsumer || isCompany(contact) ? undefined : contact.company?.trim()
  const company = employerOf(contact, contacts)
  const { street, houseNumber, zip, city, state, ...place } = prefillContactAddress(
    company && !hasAddress(contact) ? company : contact,
  )
  const countryCode = countryCodeOf(place, home)
  const ustIdNr = contact.vat_id || company?.vat_id
  const customerNumber = contact.customerNumber || company?.customerNumber
  const language = contact.customerLanguage || company?.customerLanguage || home.language
  return {
    name: (employer && (company?.name ?? employer)) || contact.name,
    ...(employer && employer !== contact.name && { contact: contact.name }),
    email: emailsOf(contact)[0] ?? '',
    street: streetLine({ street, houseNumber, countryCode }),
    postalCode: zip,
    city: cityWithState(city, state, countryCode),
    countryCode,
    ...(ustIdNr && { ustIdNr }),
    ...(customerNumber && { customerNumber }),
    customerType: isConsumer ? 'consumer' : 'business',
    customerLanguage: language === 'en' ? 'en' : 'de',
    contactId: contact.id,
  }
}

/** The contact that a customer becomes who was first written on a paper. */
export function contactFromCustomer(customer: CustomerSnapshot): Omit<Contact, 'id'> {
  const { name = '', email, street, postalCode, city, countryCode } = customer
  const { ustIdNr, customerNumber, customerType = 'business', customerLanguage } = customer
  return {
    name: name.trim(),
    type: customerType === 'business' ? 'company' : 'person',
    customerType,
    ...(email && { email, emails: [email] }),
    ...(street && { street }),
    ...(postalCode && { zip: postalCode }),
    ...(city && { city }),
    ...(countryCode && { countryCode }),
    ...(ustIdNr && { vat_id: ustIdNr }),
    ...(customerNumber && { customerNumber }),
    ...(customerLanguage && { customerLanguage }),
  }
}

/**
 * What the address book lacks of the address that somebody has written on a paper: it would have to be typed for the next
 * one. Nothing where it has another address.
 */
export function addressLearned(
  { street = '', postalCode = '', city = '', countryCode }: CustomerSnapshot,
  contact: Contact,
  contacts: Contacts,
): Partial<Contact> {
  const known = customerSnapshotFromContact(contact, contacts)
  const lines = [
    ['street', known.street, street.trim()],
    ['zip', known.postalCode, postalCode.trim()],
    ['city', known.city, city.trim()],
  ] as const
  if (lines.some(([, there, written]) => there && there !== written)) return {}
  const learned = lines.filter(([, there, written]) => !there && written)
  if (!learned.length) return {}
  return {
    ...Object.fromEntries(learned.map(([field, , written]) => [field, written])),
    ...(countryCode && { countryCode }),
  }
}

/** What somebody agreed with a customer once, for each new invoice. Whoever works for a company has its terms. */
export function termsOfContact(contact: Contact | undefined, contacts: Contacts = []): Partial<Invoice> {
  const company = employerOf(contact, contacts)
  const preset = contact?.defaultPaymentTermsPreset || company?.defaultPaymentTermsPreset
  const reference = contact?.defaultCustomerReference || company?.defaultCustomerReference
  return { ...(preset && { paymentTermsPreset: preset }), ...(reference && { customerReference: reference }) }
}

/** The customer on a document. Of some only the name is known, unless the address book has a company with it. */
function snapshotOf(
  contact: Contact | undefined,
  name: string,
  { shown }: Pick<AddressBook, 'shown'>,
  home: Home,
): CustomerSnapshot {
  if (contact) return customerSnapshotFromContact(contact, shown, home)
  const company = companyNamed(shown, name)
  if (company) return customerSnapshotFromContact(company, [], home)
  return {
    name,
    email: '',
    street: '',
    postalCode: '',
    city: '',
    countryCode: home.countryCode,
    customerType: 'business',
    customerLanguage: home.language,
  }
}

const withProject = (snapshot: CustomerSnapshot, name: string | undefined): CustomerSnapshot =>
  name ? { ...snapshot, projectNameAtCreation: name } : snapshot

export function customerSnapshotFromProject(
  project: Pick<Project, 'name' | 'client' | 'productionContactId'>,
  contacts: AddressBook,
  home = germany,
): CustomerSnapshot {
  const snapshot = snapshotOf(clientContactOf(project, contacts), project.client ?? '', contacts, home)
  return withProject({ ...snapshot, name: snapshot.name || project.client || '' }, project.name)
}

export function customerSnapshotFromTimesheet(
  sheet: TimesheetProject,
  project: Pick<Project, 'name' | 'client' | 'productionContactId'> | undefined,
  contacts: AddressBook,
  home = germany,
): CustomerSnapshot {
  const contact = contacts.find(sheet.customerContactId) ?? clientContactOf(project ?? {}, contacts)
  const named = project?.client || sheet.productionCompany || (!project && sheet.role) || ''
  const snapshot = snapshotOf(contact, named, contacts, home)
  return withProject({ ...snapshot, name: snapshot.name || named }, project?.name || sheet.name)
}

/** Whoever has signed a contract as the producer owes what it pays. The address book may know more of their company. */
export function customerSnapshotFromContract(
  { producer, subject }: Pick<ContractFormData, 'producer' | 'subject'>,
  { shown }: AddressBook,
  home = germany,
): CustomerSnapshot {
  const { name, company, email, street, zip, city, country, taxId } = producer
  const known = snapshotOf(undefined, company || name, { shown }, home)
  if (known.contactId) return withProject(known, subject.projectName)
  const snapshot: CustomerSnapshot = {
    ...known,
    ...(company && name && { contact: name }),
    email,
    street,
    postalCode: zip,
    city,
    countryCode: countryCodeOf({ country }, home),
    ...(/^[A-Z]{2}/.test(taxId) && { ustIdNr: taxId }),
  }
  return withProject(snapshot, subject.projectName)
}

/** Sub-rentals have their renter's address in lines of its own. */
export function customerSnapshotFromRental(
  rental: RentalTransaction,
  contacts: AddressBook,
  home = germany,
): CustomerSnapshot {
  const { renter_name: name = '', renter_address: address = '', renter_vat_id: ustIdNr } = rental
  const written = parseLetterAddress(address)
  const contact = contacts.find(rental.contact_id)
  const known = snapshotOf(contact, name, contacts, home)
  const isOwnName = plainName(name) !== plainName(contact?.name)
  // A letter within a country doesn't name it.
  const usual = written.postalCode === known.postalCode ? known.countryCode : home.countryCode
  const snapshot: CustomerSnapshot = address
    ? {
        ...known,
        street: streetLine(written),
        postalCode: written.postalCode,
        city: written.city,
        countryCode: written.countryCode || usual,
      }
    : known
  return {
    ...snapshot,
    // Whoever was chosen as the renter may have rented for a company.
    name: (isOwnName && name) || snapshot.name,
    email: rental.renter_email || snapshot.email,
    ...(ustIdNr && { ustIdNr }),
  }
}
