/*
 * Builds checks out of small parts that answer with a message or null and throw nothing
 * themselves. A record's check is wrapped by fieldsOf, which refuses other values before a field
 * is read; inside, firstOf runs the single questions in order. Lists go through eachOf, which may
 * hand each entry to another such check, so nested records are covered too.
 */
import { isRecord } from '@/shared/utils/plain'

/** Why a value is refused, or null. */
export type Check = (value: unknown) => string | null
export type Fields = Record<string, unknown>

/**
 * A text of spaces counts as filled.
 */
export const isFilled = (value: unknown): value is string => typeof value === 'string' && value !== ''
export const isMissing = (value: unknown): boolean => value === undefined || value === null

/** Asks one check after the other, and stops at the first failure. */
export const firstOf = (...checks: readonly (() => string | null)[]): string | null => {
  // Checks come as functions so that later ones don't run after a failure.
  for (const check of checks) {
    const failure = check()
    if (failure) return failure
  }
  return null
}

export const refuse = (message: string, isRefused: boolean): string | null => (isRefused ? message : null)

/** Checks the fields of a record. */
export const fieldsOf =
  (notAnObject: string, check: (fields: Fields) => string | null): Check =>
  (value) =>
    isRecord(value) ? check(value) : notAnObject

export const eachOf = (values: readonly unknown[], check: Check): string | null => {
  for (const value of values) {
    const failure = check(value)
    if (failure) return failure
  }
  return null
}

export const filled = (owner: string, fields: Fields, field: string): string | null =>
  refuse(`${owner}.${field} must be a non-empty string`, !isFilled(fields[field]))

/**
 * An empty list passes; a missing one doesn't.
 */
export const listOf = (owner: string, fields: Fields, field: string, check: Check): string | null => {
  const values = fields[field]
  return Array.isArray(values) ? eachOf(values, check) : `${owner}.${field} must be an array`
}
