import { emailsOf, phoneKey, phonesOf, plainEmail, plainName } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { isRecord } from '@/shared/utils/plain'

/** Somebody who asked to be forgotten, and all by which records know them. */
export interface Person {
  name: string
  isContact: (id: unknown) => boolean
  /** Whether a text is their name, address or number, and nothing else. */
  isSaidBy: (text: unknown) => boolean
}

const isNumberOnly = (text: string) => /^[+\d][\d\s()/.-]{5,}$/.test(text.trim())

/** `contacts` is the whole address book. Whoever shares their name with somebody else there is not known by it alone. */
export function personOf(
  contact: Contact,
  contacts: readonly Contact[],
  find: (id: string) => Contact | undefined,
): Person {
  const own = contacts.filter(({ id }) => id === contact.id || find(id)?.id === contact.id)
  const ids = new Set<unknown>([contact.id, ...own.map(({ id }) => id)])
  const names = new Set(own.map(({ name }) => plainName(name)).filter((name) => name.includes(' ')))
  for (const { id, name } of contacts) {
    if (!ids.has(id)) names.delete(plainName(name))
  }
  const emails = new Set(own.flatMap(emailsOf).map(plainEmail))
  const phones = new Set(own.flatMap(phonesOf).map(phoneKey).filter(Boolean))
  return {
    name: contact.name,
    isContact: (id) => ids.has(id),
    isSaidBy: (text) =>
      typeof text === 'string' &&
      (names.has(plainName(text)) ||
        emails.has(plainEmail(text)) ||
        (isNumberOnly(text) && phones.has(phoneKey(text)))),
  }
}

/** Empties every text of a record that is this person's name, address or number. What names nobody stays the same object. */
export function withoutSaid<T>(value: T, person: Person): T {
  if (typeof value === 'string') return person.isSaidBy(value) ? ('' as T) : value
  if (Array.isArray(value)) {
    const left = value.map((entry) => withoutSaid(entry, person))
    return left.some((entry, index) => entry !== value[index]) ? (left as T) : value
  }
  if (!isRecord(value)) return value
  const entries = Object.entries(value).map(([field, entry]) => [field, withoutSaid(entry, person)] as const)
  return entries.some(([field, entry]) => entry !== value[field]) ? (Object.fromEntries(entries) as T) : value
}
