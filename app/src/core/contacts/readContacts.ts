import { getRecords, useRecords } from '@/core/records'
import { buildMergedContactResolver, withoutMerged } from '@/data/contacts'
import type { ContactMerge } from '@/data/records/contactMergeMap'
import { contactMergeMap } from '@/data/records/contactMergeMap'
import { type Contact, contacts } from '@/data/records/contacts'

interface Directory {
  merges: readonly ContactMerge[]
  shown: readonly Contact[]
  find: (id: string) => Contact | undefined
}

/** Made once for each version of the lists, however many screens ask. */
const directories = new WeakMap<readonly Contact[], Directory>()

function directoryOf(all: readonly Contact[], merges: readonly ContactMerge[]): Directory {
  const known = directories.get(all)
  if (known?.merges === merges) return known
  let byId: Map<string, Contact> | undefined
  let resolve: ((id: string) => string) | undefined
  const directory: Directory = {
    merges,
    shown: withoutMerged(all, merges),
    find: (id) => {
      byId ??= new Map(all.map((contact) => [contact.id, contact]))
      resolve ??= buildMergedContactResolver(all, merges)
      return byId.get(resolve(id)) ?? byId.get(id)
    },
  }
  directories.set(all, directory)
  return directory
}

const useDirectory = () => directoryOf(useRecords(contacts), useRecords(contactMergeMap))
const getDirectory = () => directoryOf(getRecords(contacts), getRecords(contactMergeMap))

/** The address book as people see it: without contacts that went into others. */
export const useContacts = (): readonly Contact[] => useDirectory().shown
export const getContacts = (): readonly Contact[] => getDirectory().shown

/** The contact that an id means today. What no longer changes, such as an invoice, still names merged ones. */
export const findContact = (id: string): Contact | undefined => getDirectory().find(id)
export const useContact = (id: string | undefined): Contact | undefined => useDirectory().find(id ?? '')
