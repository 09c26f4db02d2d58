import type { Contact } from '@/data/records/contacts'
import type { Project } from '@/types'
import type { AddressBook } from './addressBook'
import { isCompany, plainName } from './people'

type Client = Pick<Project, 'client' | 'productionContactId'>

/** Under which name a contact is a client: whoever works for a company is billed there. */
export const clientNameOf = (contact: Contact): string =>
  (contact.customerType !== 'consumer' && !isCompany(contact) && contact.company?.trim()) || contact.name

/** The contact whom somebody means by a client's name. Of several namesakes nobody knows which one. */
export function contactCalled(
  name: string,
  contacts: readonly Contact[],
  nameOf = (contact: Contact) => contact.name,
): Contact | undefined {
  const namesakes = name ? contacts.filter((one) => plainName(nameOf(one)) === plainName(name)) : []
  return namesakes.length === 1 ? namesakes[0] : undefined
}

/**
 * The contact for whom a project is done. Where the project names another client, that one counts: older versions kept
 * the contact of a quote when somebody typed a new name.
 */
export function clientContactOf(
  { client, productionContactId }: Client,
  { find }: Pick<AddressBook, 'find'>,
): Contact | undefined {
  const contact = find(productionContactId)
  const names = contact ? [contact.name, contact.company, clientNameOf(contact)].map(plainName) : []
  return !plainName(client) || names.includes(plainName(client)) ? contact : undefined
}

/** What a project says of a client that somebody chose from the contacts. */
export const asClient = (contact: Contact): Required<Client> => ({
  client: clientNameOf(contact),
  productionContactId: contact.id,
})

/** The project with the client's new name, where it still says the one from before. */
export function withClientName(
  project: Project,
  before: Contact,
  after: Contact,
  { find }: AddressBook,
): Project {
  const contact = find(project.productionContactId)
  const name = clientNameOf(after)
  const isMeant = contact && clientNameOf(contact) === name && clientNameOf(before) !== name
  return isMeant && plainName(project.client) === plainName(clientNameOf(before))
    ? { ...project, client: name }
    : project
}
