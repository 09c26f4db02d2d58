import type { Contact } from '@/data/records/contacts'
import { appStorage } from '@/shared/services/settings'

/** Where this browser keeps the pairs that somebody has called two people. */
export const separateContactsKey = 'separateContacts'

/** Names a pair of contacts, whichever comes first. */
export const pairKey = (a: Pick<Contact, 'id'>, b: Pick<Contact, 'id'>) => [a.id, b.id].sort().join(' ')

/** Tells whether somebody has said that two contacts are two people, however alike they are. */
export function readSeparateContacts(): (a: Contact, b: Contact) => boolean {
  let pairs: unknown
  try {
    pairs = JSON.parse(appStorage.get(separateContactsKey) ?? '[]')
  } catch {
    pairs = [] // A broken setting keeps no pair apart.
  }
  const separate = new Set(Array.isArray(pairs) ? pairs : [])
  return (a, b) => separate.has(pairKey(a, b))
}
