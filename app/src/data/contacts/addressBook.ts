import type { ContactMerge } from '@/data/records/contactMergeMap'
import type { Contact } from '@/data/records/contacts'
import { buildMergedContactResolver, withoutMerged } from './merge'

export interface AddressBook {
  /** The contacts that people see: without those that went into others. */
  shown: readonly Contact[]
  /** The contact that an id means today: papers, and devices without a network, may name one from before a merge. */
  find: (id: string | null | undefined) => Contact | undefined
}

export function addressBookOf(all: readonly Contact[], merges: readonly ContactMerge[] = []): AddressBook {
  let byId: Map<string, Contact> | undefined
  let resolve: ((id: string) => string) | undefined
  return {
    shown: withoutMerged(all, merges),
    find: (id) => {
      if (!id) return undefined
      byId ??= new Map(all.map((contact) => [contact.id, contact]))
      resolve ??= buildMergedContactResolver(all, merges)
      return byId.get(resolve(id)) ?? byId.get(id)
    },
  }
}
