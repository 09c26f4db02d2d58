import { dayNumber } from '@common/wallTime'
import { isRateDifference, normalizeCompanyName } from '@/data/invoices'
import { damerauLevenshtein } from '@/shared/utils/searchUtils'
import { normalizeIban } from '../lines/iban'

const cent = 0.005
/** What a foreign bank keeps for itself. */
const nearShare = 0.005

/** Whether this much money settles what is open, whichever way it goes. */
export const isSameAmount = (amount: number, open: number): boolean =>
  open !== 0 && Math.abs(Math.abs(amount) - Math.abs(open)) < cent

/** `isConverted`: what is open stands in another currency than the payment. */
export function fuzzyAmount(amount: number, open: number, isConverted = false): number {
  if (open === 0 || isSameAmount(amount, open)) return 0
  const apart = Math.abs(amount) - Math.abs(open)
  const isNear = isConverted ? isRateDifference(apart, open) : Math.abs(apart) <= Math.abs(open) * nearShare
  return isNear ? 0.5 : 0
}

export const isNearAmount = (amount: number, open: number, isConverted?: boolean): boolean =>
  isSameAmount(amount, open) || fuzzyAmount(amount, open, isConverted) > 0

const words = (text: string): string[] => text.toUpperCase().match(/[A-Z]+|\d+/g) ?? []

/** Whether a text is long enough to be no mere day or amount. */
const isTelling = (key: string): boolean =>
  key.replaceAll(' ', '').length >= 4 || (/[A-Z]/.test(key) && /\d/.test(key))

/** Banks put in signs and break lines anywhere, so only between mere digits does it matter where they part. */
const keyOf = (parts: readonly string[]): string =>
  parts.join(parts.some((part) => /[A-Z]/.test(part)) ? '' : ' ')

/** From so many digits on a number is known without the letters before it. */
const fewestDigits = 6

/** "RE-2026-010" also comes as "RE 2026 010", "RE2026010", "2026-010" and "2026010". Empty for what says too little. */
export function numberKeys(number: string): string[] {
  const all = words(number)
  const digits = all.slice(all.findIndex((word) => /\d/.test(word)))
  const glued = digits.join('')
  const isLong = /^\d+$/.test(glued) && glued.length >= fewestDigits
  return [...new Set([keyOf(all), ...(isLong ? [keyOf(digits), glued] : [])])].filter(isTelling)
}

const mostWords = 8

/** All that stands in a text as whole words, in each length: RE-1 is not in RE-10. */
export function numbersIn(text: string | null | undefined): string[] {
  const all = words(text ?? '').slice(0, 60)
  return all.flatMap((_, start) =>
    Array.from({ length: Math.min(mostWords, all.length - start) }, (_, more) =>
      keyOf(all.slice(start, start + more + 1)),
    ),
  )
}

/** Another series may have the same digits. */
const withoutLetters = 0.8

/** One payment is compared with thousands of documents. */
let lastRead: { text: string; numbers: ReadonlySet<string> } = { text: '', numbers: new Set() }

/** 1 where the number stands in the text, less where only its digits do. */
export function numberInText(text: string | null | undefined, number: string): number {
  if (!text) return 0
  if (lastRead.text !== text) lastRead = { text, numbers: new Set(numbersIn(text)) }
  const place = numberKeys(number).findIndex((key) => lastRead.numbers.has(key))
  return place > 0 ? withoutLetters : place + 1
}

/** 1 for the same company, whatever its legal form; less the more they differ, and 0 for strangers. */
export function nameSimilarity(one: string | null | undefined, other: string | null | undefined): number {
  const a = normalizeCompanyName(one)
  const b = normalizeCompanyName(other)
  if (!a || !b) return 0
  if (a === b) return 1
  const inA = a.split(' ')
  const inB = b.split(' ')
  const shared = inA.filter((word) => word.length > 1 && inB.includes(word)).length
  const byWords = (2 * shared) / (inA.length + inB.length)
  const longer = Math.max(a.length, b.length)
  const byLetters = 1 - damerauLevenshtein(a, b, Math.ceil(longer / 3)) / longer
  return Math.max(byWords, byLetters > 0.67 ? byLetters : 0)
}

/** The name stands in the text where a bank has no column for it. */
export const nameInText = (text: string | null | undefined, name: string): number => {
  const plain = normalizeCompanyName(text)
  const wanted = normalizeCompanyName(name)
  return wanted.length > 3 && ` ${plain} `.includes(` ${wanted} `) ? 1 : 0
}

/** Words by which two names, or a text and a name, may have something in common. */
export const nameWords = (text: string | null | undefined): string[] =>
  normalizeCompanyName(text)
    .split(' ')
    .filter((word) => word.length > 1)

const widestWindow = 30

/** 1 on the day itself, 0 after 30 days in either direction. */
export function dateCloseness(day: string | null | undefined, due: string | null | undefined): number {
  const apart = Math.abs(dayNumber(day) - dayNumber(due))
  return apart <= widestWindow ? 1 - apart / widestWindow : 0
}

export const isSameIban = (one: string | null | undefined, other: string | null | undefined): boolean =>
  normalizeIban(one) !== '' && normalizeIban(one) === normalizeIban(other)
