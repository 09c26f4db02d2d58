import type { Contact } from '@/data/records/contacts'
import { atOnce } from '@/shared/utils/inSlices'
import { emailsOf, nameWords, phoneKey, phonesOf, plainEmail } from './people'

/** What is compared of a contact, prepared once: 2,000 contacts have two million pairs. */
interface Traits {
  name: string
  words: ReadonlySet<string>
  emails: readonly string[]
  domains: readonly string[]
  phones: readonly string[]
  /** Two contacts with the same account are one person, whatever else they say. */
  account: string
}

const known = new WeakMap<Contact, Traits>()
const digitsOf = (phone: string) => phone.replace(/\D/g, '')

function traitsOf(contact: Contact): Traits {
  let traits = known.get(contact)
  if (!traits) {
    const words = nameWords(contact.name)
    const emails = emailsOf(contact).map(plainEmail)
    traits = {
      name: words.join(' '),
      words: new Set(words),
      emails,
      domains: emails.map((email) => email.split('@')[1] ?? '').filter(Boolean),
      phones: phonesOf(contact).map((phone) => phoneKey(phone) || digitsOf(phone)),
      account: contact.isProfileContact ? 'own' : (contact.linked_user_id?.trim() ?? ''),
    }
    known.set(contact, traits)
  }
  return traits
}

const shares = (a: readonly string[], b: readonly string[]) => a.some((entry) => b.includes(entry))

function compareNames(a: Traits, b: Traits): number {
  if (a.name === b.name) return 1
  if (a.name.includes(b.name) || b.name.includes(a.name)) return 0.8
  let shared = 0
  for (const word of a.words) {
    if (b.words.has(word)) shared++
  }
  return shared / (a.words.size + b.words.size - shared)
}

function compare(a: Traits, b: Traits): number {
  if (a.account && a.account === b.account) return 1
  let sum = 0
  let signals = 0
  if (a.name && b.name) {
    sum += compareNames(a, b)
    signals++
  }
  if (a.emails.length && b.emails.length) {
    sum += shares(a.emails, b.emails) ? 1 : shares(a.domains, b.domains) ? 0.3 : 0
    signals++
  }
  if (a.phones.length && b.phones.length) {
    sum += a.phones.some((phone) => phoneKey(phone) && b.phones.includes(phone)) ? 1 : 0
    signals++
  }
  return signals ? sum / signals : 0
}

/** How alike two contacts are, from 0 to 1: the mean over name, addresses and numbers that both have. */
export const contactSimilarity = (a: Contact | undefined, b: Contact | undefined): number =>
  a && b ? compare(traitsOf(a), traitsOf(b)) : 0

export type MatchReason = 'sameAccount' | 'sameName' | 'similarName' | 'sameEmail' | 'samePhone'

export function contactMatchReasons(a: Contact, b: Contact): MatchReason[] {
  const one = traitsOf(a)
  const other = traitsOf(b)
  const hasNames = Boolean(one.name && other.name)
  const reasons: (MatchReason | false)[] = [
    one.account !== '' && one.account === other.account && 'sameAccount',
    hasNames && one.name === other.name && 'sameName',
    hasNames &&
      one.name !== other.name &&
      (one.name.includes(other.name) || other.name.includes(one.name)) &&
      'similarName',
    shares(one.emails, other.emails) && 'sameEmail',
    shares(one.phones.filter(Boolean), other.phones) && 'samePhone',
  ]
  return reasons.filter((reason) => reason !== false)
}

export interface DuplicatePair {
  contactA: Contact
  contactB: Contact
  similarity: number
  reasons: MatchReason[]
}

/** One name and one email address are one person, though two phone numbers make the entries less alike. */
const isOnePerson = (a: Traits, b: Traits): boolean => shares(a.emails, b.emails) && compareNames(a, b) === 1

/** Compares a row of pairs at each step, so that a page can go on in between; ends with the likely doubles. */
export function* findDuplicatesInSteps(
  contacts: readonly Contact[],
  threshold = 0.7,
): Generator<void, DuplicatePair[]> {
  const pairs: DuplicatePair[] = []
  const traits = contacts.map(traitsOf)
  for (const [index, one] of traits.entries()) {
    for (let next = index + 1; next < traits.length; next++) {
      const other = traits[next] as Traits
      const similarity = compare(one, other)
      if (similarity < threshold && !isOnePerson(one, other)) continue
      const contactA = contacts[index] as Contact
      const contactB = contacts[next] as Contact
      if (contactA.id === contactB.id) continue
      pairs.push({ contactA, contactB, similarity, reasons: contactMatchReasons(contactA, contactB) })
    }
    yield
  }
  return pairs.sort((a, b) => b.similarity - a.similarity)
}

/** Only pairs that are alike enough, whoever they are. */
export const findDuplicateContacts = (contacts: readonly Contact[], threshold = 0.7): DuplicatePair[] =>
  atOnce(findDuplicatesInSteps(contacts, threshold)).filter(({ similarity }) => similarity >= threshold)
