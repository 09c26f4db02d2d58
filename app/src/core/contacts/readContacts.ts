import { getRecords, useRecords } from '@/core/records'
import { type AddressBook, addressBookOf } from '@/data/contacts'
import type { ContactMerge } from '@/data/records/contactMergeMap'
import { contactMergeMap } from '@/data/records/contactMergeMap'
import { type Contact, contacts } from '@/data/records/contacts'

/** Made once for each version of the lists, however many screens ask. */
const books = new WeakMap<readonly Contact[], AddressBook & { merges: readonly ContactMerge[] }>()

function bookOf(all: readonly Contact[], merges: readonly ContactMerge[]): AddressBook {
  const known = books.get(all)
  if (known?.merges === merges) return known
  const book = { ...addressBookOf(all, merges), merges }
  books.set(all, book)
  return book
}

/** The whole address book, for what looks up people by their ids, such as papers. */
export const useAddressBook = (): AddressBook => bookOf(useRecords(contacts), useRecords(contactMergeMap))
export const getAddressBook = (): AddressBook => bookOf(getRecords(contacts), getRecords(contactMergeMap))

/** The address book as people see it: without contacts that went into others. */
export const useContacts = (): readonly Contact[] => useAddressBook().shown
export const getContacts = (): readonly Contact[] => getAddressBook().shown

/** The contact that an id means today. What no longer changes, such as an invoice, still names merged ones. */
export const findContact: AddressBook['find'] = (id) => getAddressBook().find(id)
export const useContact: AddressBook['find'] = (id) => useAddressBook().find(id)
