/*
 * Estimates whether two rental house records describe the same company. Names, emails, phone
 * numbers, websites and places are brought to a plain form first, then each gives one score from 0
 * to 1, but only where both records have it. The result is the plain mean of those scores, so a
 * missing field neither helps nor harms.
 */
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { trimmedText } from '@/shared/utils/shape'

type House = Partial<UserRentalHouse>

export const plainText = (value: unknown): string => trimmedText(value).toLowerCase().replace(/\s+/g, ' ')

/** "https://www.kranich.example/" and "kranich.example" lead to one page. */
export const plainWebsite = (value: unknown): string =>
  plainText(value)
    .replace(/^https?:\/\//, '')
    .replace(/^www\./, '')
    .replace(/\/+$/, '')

function compareNames(one: string, other: string): number {
  if (one === other) return 1
  // An empty name would be part of any other and score 0.8; `compare` keeps empty texts away from
  // here.
  if (one.includes(other) || other.includes(one)) return 0.8
  const words = new Set(one.split(' '))
  const others = new Set(other.split(' '))
  const shared = [...words].filter((word) => others.has(word)).length
  // Shared words over all distinct words: "nord licht berlin" and "nord ton berlin" share 2 of 4,
  // which gives 0.5.
  return shared / (words.size + others.size - shared)
}

function compareEmails(one: string, other: string): number {
  if (one === other) return 1
  const domain = one.split('@')[1]
  const otherDomain = other.split('@')[1]
  return domain && domain === otherDomain ? 0.3 : 0
}

/** How alike two houses are, from 0 to 1: the average of all that is known of both. */
export function rentalHouseSimilarity(a: House | null | undefined, b: House | null | undefined): number {
  if (!a || !b) return 0
  const scores: number[] = []
  /** Compares what both houses have. */
  const compare = (one: string, other: string, score: (one: string, other: string) => number) => {
    if (one && other) scores.push(score(one, other))
  }
  const same = (one: string, other: string) => Number(one === other)
  const digits = ({ phone }: House) => {
    const number = trimmedText(phone).replace(/\D/g, '')
    return number.length > 5 ? number : ''
  }
  compare(plainText(a.name), plainText(b.name), compareNames)
  compare(plainText(a.email), plainText(b.email), compareEmails)
  compare(digits(a), digits(b), same)
  compare(plainWebsite(a.website), plainWebsite(b.website), same)
  const places = (['city', 'address'] as const)
    .map((field) => [plainText(a[field]), plainText(b[field])] as const)
    .filter(([one, other]) => one && other)
  // The divisor stays 2 where only one field is known of both: the same city alone gives 0.5.
  if (places.length) scores.push(places.filter(([one, other]) => one === other).length / 2)
  return scores.length ? scores.reduce((sum, score) => sum + score, 0) / scores.length : 0
}
