import type { Contact } from '@/data/records/contacts'
import { areNamesFitting, emailsOf, phoneKey, phonesOf, plainEmail, plainName } from '../people'

type Person = Pick<Contact, 'name' | 'email' | 'emails' | 'phone' | 'phones'>

/** Tells whether somebody is known already: by number or address where the name fits, else by name alone. */
export function createKnownPeople(contacts: readonly Person[]) {
  const byReach = new Map<string, Person[]>()
  const byName = new Map<string, Person[]>()
  const reachOf = (person: Person) => [
    ...emailsOf(person).map(plainEmail),
    ...phonesOf(person).map(phoneKey).filter(Boolean),
  ]
  const nameKey = ({ name }: Person) => plainName(name).split(' ').sort().join(' ')
  const note = (map: Map<string, Person[]>, key: string, person: Person) =>
    map.set(key, [...(map.get(key) ?? []), person])
  const add = (person: Person) => {
    for (const key of reachOf(person)) note(byReach, key, person)
    note(byName, nameKey(person), person)
  }
  for (const contact of contacts) add(contact)
  return {
    add,
    has: (person: Person): boolean => {
      const reach = reachOf(person)
      if (reach.some((key) => byReach.get(key)?.some((known) => areNamesFitting(known.name, person.name))))
        return true
      // Two people may have one name: only where nothing tells them apart it is the same.
      return (byName.get(nameKey(person)) ?? []).some((known) => !reach.length || !reachOf(known).length)
    },
  }
}
