/*
 * Finds the day of a receipt in its text and returns it as "YYYY-MM-DD" with a confidence. Dates
 * in numbers and dates with a month in words are gathered apart, each with its position, so that
 * the text just before it can be searched for a label. Each list is ranked on its own, and the
 * surer of the two winners is returned.
 */
import { dayMs } from '@common/wallTime'
import { monthOfName, monthPattern } from '@/shared/utils/monthNames'
import type { Found } from './receiptFields'

const isoDate = /^(\d{4})([./-])(\d{1,2})\2(\d{1,2})$/
const writtenDate = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d{2})$/
/**
 * Both separators of a year-first date must be alike. The lookahead admits "2026-03-13T10:15",
 * where no word boundary stands between the day and the "T".
 */
const candidates = /\b(?:\d{4}([./-])\d{1,2}\1\d{1,2}(?=T\d|\b)|\d{1,2}[./-]\d{1,2}[./-](?:\d{4}|\d{2})\b)/g
const dateLabel = /(?:(?:^|[^\p{L}])(?:(?:beleg|rechnungs)?datum|date|data|am)|\/lieferdatum)[:.]?\s*$/iu
const labelReach = 18

const isPossible = (month: number, day: number) => month >= 1 && month <= 12 && day >= 1 && day <= 31
/**
 * The zeros make these strings sort as text in the order of their days, on which pickDate relies.
 */
const write = (year: number, month: number, day: number) =>
  [year, month, day].map((part) => String(part).padStart(2, '0')).join('-')

/**
 * Two digits reach at most five years ahead: in 2026, "31" becomes 2031 and "32" becomes 1932.
 */
function wholeYear(written: string): number {
  const year = Number(written)
  if (written.length === 4) return year
  return year + (year <= (new Date().getFullYear() % 100) + 5 ? 2000 : 1900)
}

/** "YYYY-MM-DD". Two numbers are day and month, and the other way round where it is American or only that makes sense. */
export function normalizeReceiptDate(token: string, isAmerican = false): string | undefined {
  const [, year, , month, day] = isoDate.exec(token.trim()) ?? []
  if (year)
    return isPossible(Number(month), Number(day)) ? write(+year, Number(month), Number(day)) : undefined
  const [, first, second, last] = writtenDate.exec(token.trim()) ?? []
  if (!last) return undefined
  const a = Number(first)
  const b = Number(second)
  const isDayFirst = isPossible(b, a)
  const isMonthFirst = token.includes('/') && isPossible(a, b)
  // "03/04/2026" is 4 March if American, else 3 April. "12/25/2026" is 25 December either way, as
  // no month 25 exists; with dots it gives undefined.
  if (isMonthFirst && (isAmerican || !isDayFirst)) return write(wholeYear(last), a, b)
  return isDayFirst ? write(wholeYear(last), b, a) : undefined
}

const name = `(${monthPattern})(?!\\p{L})\\.?`
/** "13. März 2026", "05-MAR-2026" and "March 13, 2026". */
const inWords = new RegExp(
  `(?<![\\p{L}\\d])(?:(\\d{1,2})\\.?[ -]{0,2}(?:de )?${name}|${name} (\\d{1,2})(?:st|nd|rd|th)?,?)(?: de)?[ -]{1,2}(\\d{4})(?!\\d)`,
  'giu',
)

interface Candidate {
  value: string | undefined
  index: number
}

const readNumbers = (text: string, isAmerican: boolean): Candidate[] =>
  Array.from(text.matchAll(candidates), ({ 0: token, index }) => ({
    value: normalizeReceiptDate(token, isAmerican),
    index,
  }))

const readWords = (text: string): Candidate[] =>
  Array.from(text.matchAll(inWords), ({ 1: first, 2: second, 3: third, 4: last, 5: year, index }) => {
    // Only one pair of groups is filled: first and second for "13. März", third and last for
    // "March 13".
    const month = monthOfName(second ?? third ?? '')
    const day = Number(first ?? last)
    return { value: isPossible(month, day) ? write(Number(year), month, day) : undefined, index }
  })

/** The day beside its label; else the first that is not to come. */
function pickDate(text: string, days: readonly Candidate[]): Found<string> | undefined {
  const found: string[] = []
  for (const { value, index } of days) {
    if (!value) continue
    if (dateLabel.test(text.slice(Math.max(0, index - labelReach), index))) return { value, confidence: 0.95 }
    found.push(value)
  }
  // A day of slack, as this date is in UTC and the shop's clock may be ahead of it.
  const tomorrow = new Date(Date.now() + dayMs).toISOString().slice(0, 10)
  const past = found.find((date) => date <= tomorrow)
  if (past) return { value: past, confidence: 0.75 }
  return found[0] ? { value: found[0], confidence: 0.6 } : undefined
}

/**
 * `currency`: of the receipt. Whoever is paid in US dollars writes the month first. A month in words counts where it is
 * surer than all dates in numbers.
 */
export function extractReceiptDate(text: string, currency?: string): Found<string> | undefined {
  const inNumbers = pickDate(text, readNumbers(text, currency === 'USD'))
  const written = pickDate(text, readWords(text))
  // On a tie the numbers win.
  return written && written.confidence > (inNumbers?.confidence ?? 0) ? written : inNumbers
}
