import { isRecord } from '@/shared/utils/plain'

const longestText = 500
const longestValue = 20_000

/** A copy in which long texts end early: the feed tells of an edit, it is no backup. */
export function clip(value: unknown, length = longestText): unknown {
  if (typeof value === 'string') return value.length > length ? `${value.slice(0, length)}…` : value
  if (Array.isArray(value)) return value.map((part) => clip(part, length))
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, clip(part, length)]))
}

/** A value as the history stores it; null where there was none. */
export function toStoredValue(value: unknown): string | null {
  if (value === undefined || value === null) return null
  const text = JSON.stringify(value)
  return text.length > longestValue ? JSON.stringify(clip(value, longestText)).slice(0, longestValue) : text
}

/** What was cut in the middle is shown as it stands. */
export function readStoredValue(stored: string | null): unknown {
  if (stored === null) return undefined
  try {
    return JSON.parse(stored)
  } catch {
    return `${stored}…`
  }
}
