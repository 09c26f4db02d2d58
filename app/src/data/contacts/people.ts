import type { Contact } from '@/data/records/contacts'
import { levenshtein } from '@/shared/utils/levenshtein'
import { isRecord } from '@/shared/utils/plain'
import { plainLetters } from '@/shared/utils/plainLetters'

type Reachable = Pick<Contact, 'email' | 'emails' | 'phone' | 'phones'>

const filled = (entries: readonly (string | undefined)[]): string[] =>
  entries.filter((entry): entry is string => Boolean(entry?.trim()))

/** A list that is there counts alone, also an empty one. */
export const emailsOf = ({ emails, email }: Reachable): string[] => filled(emails ?? [email])
export const phonesOf = ({ phones, phone }: Reachable): string[] => filled(phones ?? [phone])

export const isCompany = ({ type }: Pick<Contact, 'type'>): boolean =>
  type === 'company' || type === 'production_company'

export const rolesOf = ({ roles, role }: Pick<Contact, 'role' | 'roles'>): string[] =>
  filled(roles?.length ? roles : [role])

/** Everything somebody works as, the usual role first. */
export function allRolesOf(contact: Pick<Contact, 'role' | 'roles' | 'defaultRole'>): string[] {
  const roles = filled([shownRole(contact), ...rolesOf(contact)])
  const names = roles.map(plainName)
  return roles.filter((_, index) => names.indexOf(names[index] ?? '') === index)
}

/** What lists show of somebody's work. */
export const shownRole = (contact: Pick<Contact, 'role' | 'roles' | 'defaultRole'>): string =>
  contact.defaultRole || contact.role || contact.roles?.[0] || ''

/** The rate for a day: one for an hour or a week would be paid for each day. */
export function dayRateOf({ rate }: Pick<Contact, 'rate'>): number {
  if (!isRecord(rate)) return Number(rate) || 0
  const { amount, unit, type, per, period } = rate as Record<string, unknown>
  const named = [unit, type, per, period].find((text) => typeof text === 'string' && text.trim())
  const isDaily = !named || /^\s*(da|ta)/i.test(String(named))
  return isDaily ? Number(amount) || 0 : 0
}

/** The form in which names are compared: case and blanks make no other person, nor do umlauts that a Mac writes in two signs. */
export const plainName = (name: unknown): string =>
  typeof name === 'string' ? name.normalize('NFC').trim().replace(/\s+/g, ' ').toLowerCase() : ''

/** The words of a name, the same for "Jörg Müller", "Joerg Mueller" and "JORG MULLER". */
export function nameWords(name: unknown): string[] {
  const letters = plainLetters(plainName(name)).replaceAll('ß', 'ss').normalize('NFD').replace(/\p{M}/gu, '')
  // "Bauer" and "Baur" are two names: behind another vowel an "ue" stands for no umlaut.
  return letters.replace(/(?<![aeiou])([aou])e/g, '$1').match(/[\p{L}\d]+/gu) ?? ['']
}

/** Whether somebody who has typed this much means the name: Enter takes it then. */
export const isNameBegun = (typed: string, name: unknown): boolean =>
  plainName(typed) !== '' && plainName(name).startsWith(plainName(typed))

/**
 * Whether one edit puts somebody else in the place of a name: whoever corrects it leaves most of it. Phones and the
 * clipboard write whole words at once.
 */
export function isNameReplaced(before: string, after: string): boolean {
  const length = Math.min(before.length, after.length)
  let start = 0
  while (start < length && before[start] === after[start]) start++
  let end = 0
  while (start + end < length && before.at(-1 - end) === after.at(-1 - end)) end++
  return after.trim().length < 2 || (start + end) * 2 < length
}

/** The same for "Ida Falk" and "Falk, Ida". */
export const nameWordsKey = (name: unknown): string => nameWords(name).sort().join(' ')

const isInitialOf = (word: string, other: string) => word.length === 1 && other.startsWith(word)

/** Whether one of two names only leaves out words of the other, in any order, or shortens them to a letter. */
export function areNamesFitting(a: unknown, b: unknown): boolean {
  const one = nameWords(a)
  const other = nameWords(b)
  const isAmong = (words: readonly string[]) => (word: string) =>
    words.some((next) => next === word || isInitialOf(word, next) || isInitialOf(next, word))
  return one.every(isAmong(other)) || other.every(isAmong(one))
}

/**
 * Whether a name that was changed by and by is another's by now. Who corrects one changes a letter, adds a word or writes it
 * out, as "Nordlicht Filmproduktion" for "Nordlicht Film"; a mother and its daughter, "Nordlicht Film AG" and "Nordlicht
 * Austria GmbH", only begin alike.
 */
export const isOtherName = (before: string, after: string): boolean =>
  !isNameBegun(before, after) &&
  !areNamesFitting(before, after) &&
  levenshtein(plainName(before), plainName(after)) > 2

export const plainEmail = (email: unknown): string =>
  typeof email === 'string' ? email.trim().toLowerCase() : ''

export const looksLikeEmail = (text: string): boolean => /^\S+@\S+\.\S+$/.test(text.trim())

const digitsOf = (phone: string) => phone.replace(/\D/g, '')

export const isFromAbroad = (phone: string): boolean => /^\D*(?:\+|00)/.test(phone)

/** Codes of countries have one digit, two or three. */
const countryCode = /^0*(?:1|7|2[07]|3[0-469]|4[013-9]|5[1-8]|6[0-6]|8[1246]|9[0-58]|\d{3})/

/** The digits that one dials within the country, without the zero before them: "171392" of "+49 (0)171 392". */
export const nationalNumber = (phone: string): string =>
  digitsOf(phone)
    .replace(isFromAbroad(phone) ? countryCode : '', '')
    .replace(/^0+/, '')

/**
 * What two ways to write a number have in common: "+49 (0)171 39200 31" and "0171 3920031" are one. Empty for extensions,
 * which tell nobody apart.
 */
export const phoneKey = (phone: unknown): string =>
  typeof phone !== 'string' || digitsOf(phone).length < 6 ? '' : nationalNumber(phone).slice(-9)

/** The list with its first entry beside it, where older readers look for it. */
export const withReach = (emails: readonly string[], phones: readonly string[]) => ({
  emails: filled(emails),
  email: filled(emails)[0] ?? '',
  phones: filled(phones),
  phone: filled(phones)[0] ?? '',
})
