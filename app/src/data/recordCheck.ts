import { isRecord } from '@/shared/utils/plain'

/** Lengths in characters, lists in entries. */
export const limits = {
  id: 200,
  name: 500,
  longText: 50_000,
  templateCategories: 500,
  devices: 10_000,
  cartItems: 200,
  catalogueLines: 20_000,
  priceCents: 100_000_000,
  cartQuantity: 10_000,
} as const

type Data = Record<string, unknown>

/** Answers why a record is refused, or null. */
export type Validator = (data: unknown) => string | null
type Rule = (data: Data) => string | null

/** A validator that stops at the first rule that the record breaks. */
export const validator =
  (notAnObject: string, ...rules: readonly Rule[]): Validator =>
  (data) => {
    if (!isRecord(data)) return notAnObject
    for (const check of rules) {
      const failure = check(data)
      if (failure) return failure
    }
    return null
  }

export const rule =
  (message: string, isKept: (data: Data) => boolean): Rule =>
  (data) =>
    isKept(data) ? null : message

/** Each entry of a list has to pass; the first failure counts. */
export const eachOf =
  (field: string, validate: Validator): Rule =>
  (data) => {
    for (const entry of data[field] as unknown[]) {
      const failure = validate(entry)
      if (failure) return failure
    }
    return null
  }

const isTextWithin = (value: unknown, limit: number) => typeof value === 'string' && value.length <= limit
/** Records store "nothing" as absent or null. */
const isOptionalText = (value: unknown, limit: number) =>
  value === undefined || value === null || isTextWithin(value, limit)

export const requiredId = (field: string, message: string): Rule =>
  rule(message, ({ [field]: id }) => isTextWithin(id, limits.id) && id !== '')

export const requiredName = (field: string, message: string): Rule =>
  rule(message, ({ [field]: name }) => isTextWithin(name, limits.name) && name !== '')

export const filledText = (field: string, message: string): Rule =>
  rule(message, ({ [field]: text }) => typeof text === 'string' && text !== '')

export const optionalTexts = (
  fields: readonly string[],
  message: string,
  limit: number = limits.longText,
): Rule => rule(message, (data) => fields.every((field) => isOptionalText(data[field], limit)))

export const listWithin = (field: string, limit: number, message: string): Rule =>
  rule(message, ({ [field]: list }) => Array.isArray(list) && list.length <= limit)

export const different = (one: string, other: string, message: string): Rule =>
  rule(message, (data) => data[one] !== data[other])
