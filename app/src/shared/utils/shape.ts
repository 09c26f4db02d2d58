import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import type { OpenRecord } from '@/types'

/**
 * The normalisers run over the whole state at every load, and screens compare records by identity:
 * each of these helpers answers the very same object when it is in shape already.
 */

export const text = (value: unknown): string => (typeof value === 'string' ? value : '')

export const trimmedText = (value: unknown): string => text(value).trim()

/** A name as it is compared with others: capitals and spaces around it make no difference. */
export const nameKey = (name: unknown): string => trimmedText(name).toLowerCase()

/** Whether two names are the same but for capitals and spaces around them. */
export const isSameName = (one: unknown, other: unknown): boolean => nameKey(one) === nameKey(other)

export const textOrNull = (value: unknown): string | null => text(value) || null

/** The stored record, or an empty one. */
export const record = (value: unknown): OpenRecord => (isRecord(value) ? value : {})

export const list = <T = unknown>(value: unknown): T[] => (Array.isArray(value) ? value : [])

export const numberOrNull = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null

export const oneOf = <T extends string>(value: unknown, allowed: readonly T[], fallback: T): T =>
  allowed.includes(value as T) ? (value as T) : fallback

/** The text entries of a list. */
export function texts(value: unknown): string[] {
  const entries = list(value)
  return entries.every((entry) => typeof entry === 'string')
    ? (entries as string[])
    : entries.filter((entry) => typeof entry === 'string')
}

/** A name that a spreadsheet or an older version took for a number ("1917", "85") is still one. */
export const nameOf = (value: unknown): string => (typeof value === 'number' ? String(value) : text(value))

/** Early versions kept some lists as records by id. */
export function recordsAsList(value: unknown): unknown {
  const entries = isRecord(value) ? Object.entries(value) : []
  return entries.length && entries.every(([, entry]) => isRecord(entry))
    ? entries.map(([id, entry]) => ({ id, ...(entry as object) }))
    : value
}

/** Texts, where an older version may have kept a single one. */
export const oneOrMoreTexts = (value: unknown): string[] => (text(value) ? [text(value)] : texts(value))

/** Defaults that a normaliser filled in are no value: they must not win over what a person entered. */
export function holdsValue(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() !== ''
  if (Array.isArray(value)) return value.length > 0
  if (isRecord(value)) return Object.values(value).some(holdsValue)
  return value !== undefined && value !== null && value !== false
}

export function mapList<T>(entries: T[], change: (entry: T, index: number) => T): T[] {
  let copy: T[] | null = null
  for (let index = 0; index < entries.length; index++) {
    const entry = entries[index] as T
    const next = change(entry, index)
    if (next === entry) continue
    copy ??= entries.slice()
    copy[index] = next
  }
  return copy ?? entries
}

/** Older lists hold bare names where newer ones hold records. */
export const withNames = (value: unknown): unknown =>
  Array.isArray(value)
    ? mapList<unknown>(value, (entry) => (trimmedText(entry) ? { name: trimmedText(entry) } : entry))
    : value

/** The records of a list, each changed; entries that are no records would break every reader and are left out. */
export function mapRecords<T extends object>(value: unknown, change: (record: T) => T): T[] {
  const entries = list<T>(value)
  return mapList(entries.every(isRecord) ? entries : entries.filter(isRecord), change)
}

/** A record with these fields; its other fields stay. */
export function withFields<T extends object>(record: T, fields: Partial<T>): T {
  for (const key in fields) {
    if (record[key] !== fields[key]) return { ...record, ...fields }
  }
  return record
}

const isText = (value: unknown) => typeof value === 'string'
const shapes = {
  text: (value: unknown) => {
    if (typeof value === 'number') return String(value)
    if (isText(value)) return value
    return undefined
  },
  texts: (value: unknown) => (Array.isArray(value) ? texts(value) : undefined),
  records: (value: unknown) => (Array.isArray(value) ? mapRecords(value, (entry) => entry) : undefined),
  /** Fields that people type into were once kept as their texts. */
  number: (value: unknown) => {
    const number = typeof value === 'string' ? Number.parseFloat(value.replace(',', '.')) : value
    return numberOrNull(number) ?? undefined
  },
}

export type Shapes<T> = { readonly [Field in keyof T]?: keyof typeof shapes }

/**
 * Holds fields to what screens do with them: one record with something else there would break its whole page. A number
 * becomes its text, and what can't stand there goes.
 */
export function withShapes<T extends object>(stored: T, fields: Shapes<T>): T {
  let shaped = stored
  for (const field in fields) {
    const value = stored[field]
    const shape = fields[field]
    if (!shape || value === undefined || value === null) continue
    const next = shapes[shape](value)
    if (next === value) continue
    if (shaped === stored) shaped = { ...stored }
    if (next === undefined) delete shaped[field]
    else shaped[field] = next as T[typeof field]
  }
  return shaped
}

/** A record with exactly these fields: others of the stored value are dropped. */
export function exactly<T extends object>(value: unknown, fields: T): T {
  if (!isRecord(value)) return fields
  const keys = Object.keys(fields)
  if (Object.keys(value).length !== keys.length) return fields
  return keys.every((key) => value[key] === (fields as Record<string, unknown>)[key]) ? (value as T) : fields
}

export const hasId = (record: { id?: unknown }): boolean =>
  typeof record.id === 'string' && record.id.trim() !== ''

/** Old data has numbers for ids; they become their text, so that references can still be followed. */
export const withId = <T extends { id?: unknown }>(record: T): T =>
  hasId(record) ? record : { ...record, id: typeof record.id === 'number' ? String(record.id) : generateId() }

/**
 * Gives each row of a record an id, by which two devices merge what they did to the list. Both have to arrive at the
 * same one, so it comes from what the row stands for, or from its content.
 */
export function withRowIds<T extends { id?: unknown }>(
  rows: T[],
  idOf: (row: T) => string | undefined = () => undefined,
): T[] {
  if (rows.every(hasId)) return rows
  const taken = new Set(rows.map(({ id }) => id))
  return rows.map((row) => {
    if (hasId(row)) return row
    const base = typeof row.id === 'number' ? String(row.id) : idOf(row) || stableId(JSON.stringify(row))
    let id = base
    for (let count = 2; taken.has(id); count++) id = `${base}-${count}`
    taken.add(id)
    return { ...row, id }
  })
}

/** The rows of a list; older ones are bare names, or have no id. */
export const rowsOf = <T extends { id?: unknown }>(value: unknown): T[] =>
  withRowIds(mapRecords<T>(withNames(value), (row) => row))
