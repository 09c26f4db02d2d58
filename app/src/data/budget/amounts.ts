import { isRecord } from '@/shared/utils/plain'

/** A number, also of a text such as "12.50"; 0 for what is none. */
export function amountOf(value: unknown): number {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : 0
}

/** Somebody's figure, where there is one: an empty field is none, and 0 is. */
export const isGiven = (value: unknown): boolean => value !== undefined && value !== null && value !== ''

export const sumOf = (values: Iterable<unknown>): number => {
  let sum = 0
  for (const value of values) sum += amountOf(value)
  return sum
}

export const sumOfValues = (value: unknown): number => (isRecord(value) ? sumOf(Object.values(value)) : 0)

/** The sum of all amounts whose key begins so. Asked for each line of long budgets, so it makes no lists. */
export function sumOfKeys(budget: object, prefix: string): number {
  let sum = 0
  for (const key in budget) {
    if (key.startsWith(prefix)) sum += amountOf(budget[key as keyof typeof budget])
  }
  return sum
}
