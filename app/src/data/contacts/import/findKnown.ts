import type { Contact } from '@/data/records/contacts'
import { areNamesFitting, emailsOf, nameWordsKey, phoneKey, phonesOf, plainEmail } from '../people'

type Person = Pick<Contact, 'name' | 'email' | 'emails' | 'phone' | 'phones'>

/** Tells whether somebody is known already: by number or address where the name fits, else by name alone. */
export function createKnownPeople<Known extends Person>(contacts: readonly Known[]) {
  const byReach = new Map<string, Known[]>()
  const byName = new Map<string, Known[]>()
  const reachOf = (person: Person) => [
    ...emailsOf(person).map(plainEmail),
    ...phonesOf(person).map(phoneKey).filter(Boolean),
  ]
  const note = (map: Map<string, Known[]>, key: string, person: Known) =>
    map.set(key, [...(map.get(key) ?? []), person])
  const add = (person: Known) => {
    for (const key of reachOf(person)) note(byReach, key, person)
    note(byName, nameWordsKey(person.name), person)
  }
  for (const contact of contacts) add(contact)
  /** Who has the same number or address: of an office, which several people share, the one with this name. */
  const findByReach = (person: Person): Known | undefined =>
    reachOf(person)
      .flatMap((key) => byReach.get(key) ?? [])
      .find((known) => areNamesFitting(known.name, person.name))
  return {
    add,
    findByReach,
    has: (person: Person): boolean => {
      const reach = reachOf(person)
      if (findByReach(person)) return true
      // Two people may have one name: only where nothing tells them apart it is the same.
      return (byName.get(nameWordsKey(person.name)) ?? []).some(
        (known) => !reach.length || !reachOf(known).length,
      )
    },
  }
}
