/** A deep copy of plain data. */
export const deepClone = <T>(value: T): T => structuredClone(value)

export const nowIso = (): string => new Date().toISOString()

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const hasFields = (value: unknown): boolean => isRecord(value) && Object.keys(value).length > 0

export const isNumber = (value: unknown): value is number => Number.isFinite(value)

/** Whether a value is a text with more than spaces in it. */
export const hasText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''

const unsafeKeys = new Set(['__proto__', 'constructor', 'prototype'])

/** Texts from outside become object keys only when they cannot reach a prototype. */
export const isSafeKey = (key: string): boolean => !unsafeKeys.has(key)

/** Reads an own property; never one that every object inherits. */
export const ownValue = (record: unknown, key: string): unknown =>
  isRecord(record) && Object.hasOwn(record, key) ? record[key] : undefined

export const isMissing = (value: unknown): value is null | undefined => value === undefined || value === null

/** Whether a value is neither missing nor an empty field. */
export const isGiven = (value: unknown): boolean => value !== undefined && value !== null && value !== ''

/** Whether a field holds nothing: no value, no text or an empty list. */
export const isEmpty = (value: unknown): boolean => !isGiven(value) || (Array.isArray(value) && !value.length)

/** The message of an error, whatever was thrown. */
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error))
