import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { isNumber, isRecord, ownValue } from '@/shared/utils/plain'

// Models and assistants are outside input: what doesn't read as the value that it should be is left out.

export interface Sure<T> {
  value: T
  /** How sure the value is, from 0 to 1. */
  confidence: number
}

const standardConfidence = 0.85

/** A number of at least 0. A comma alone is always a decimal one: models are asked for plain numbers. */
export function parseAiNumber(value: unknown): number | null {
  if (typeof value === 'number') return isNumber(value) && value >= 0 ? value : null
  if (typeof value !== 'string') return null
  let text = value.replace(/\s/g, '')
  const isGerman = text.lastIndexOf(',') > text.lastIndexOf('.')
  text = isGerman ? text.replaceAll('.', '').replace(',', '.') : text.replaceAll(',', '')
  const number = text ? Number(text) : Number.NaN
  return isNumber(number) && number >= 0 ? number : null
}

export const readShortText =
  (longest: number) =>
  (value: unknown): string | null =>
    typeof value === 'string' || isNumber(value)
      ? String(value).replace(/\s+/g, ' ').trim().slice(0, longest) || null
      : null

export function readAiDate(value: unknown): string | null {
  const day = typeof value === 'string' ? parseGermanOrIsoDate(value.slice(0, 10)) : null
  // The calendar has no 31 February, but `Date` takes it.
  return day && new Date(day).toJSON()?.startsWith(day) ? day : null
}

const signs: Readonly<Record<string, string>> = { '€': 'EUR', $: 'USD', '£': 'GBP' }
export function readCurrency(value: unknown): string | null {
  if (typeof value !== 'string') return null
  const code = signs[value.trim()] ?? value.trim().toUpperCase()
  return /^[A-Z]{3}$/.test(code) ? code : null
}

export const readPercent =
  (most: number) =>
  (value: unknown): number | null => {
    const percent = parseAiNumber(typeof value === 'string' ? value.replace('%', '') : value)
    return percent !== null && percent <= most ? percent : null
  }

type Readers<Fields> = { readonly [Field in keyof Fields]: (value: unknown) => Fields[Field] | null }

/** The fields that a model has found, each bare or with how sure it is. */
export function readSureFields<Fields extends object>(
  answer: unknown,
  readers: Readers<Fields>,
): { [Field in keyof Fields]?: Sure<Fields[Field]> } {
  const found = Object.entries<(value: unknown) => unknown>(readers).flatMap(([field, read]) => {
    const given = ownValue(answer, field)
    const value = read(isRecord(given) ? ownValue(given, 'value') : given)
    if (value === null || value === undefined) return []
    const stated = ownValue(given, 'confidence')
    const isStated = isNumber(stated) && stated >= 0 && stated <= 1
    return [[field, { value, confidence: isStated ? stated : standardConfidence }]]
  })
  return Object.fromEntries(found)
}
