// Edits the address book, with all that projects say of the same people.

export {
  addContact,
  addContacts,
  type ContactUses,
  deleteContacts,
  findContactUses,
  mergeContacts,
  updateContact,
  updateContacts,
} from './contactStore'
export { keepOwnContact } from './ownContact'
export { passOnEdits } from './passOnEdits'
export {
  findContact,
  getAddressBook,
  getContacts,
  useAddressBook,
  useContact,
  useContacts,
} from './readContacts'
export { pairKey, readSeparateContacts, separateContactsKey } from './separateContacts'
export { linkCrewToContacts, mergeSureDoubles, nameClients } from './tidyContacts'
