/*
 * Finds a usable weight in data of unknown shape, first in the item's own fields, then in its
 * attributes.
 */
import { isRecord } from '@/shared/utils/plain'

/**
 * Whatever isn't a finite number above 0 becomes 0, so that || moves on to the next source.
 * Numbers as text count, too.
 */
const positive = (value: unknown): number => {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) && number > 0 ? number : 0
}

/**
 * Attributes come either as a record by name or as a list of entries with name and value.
 */
function attribute(item: Record<string, unknown>, name: string): unknown {
  const { attributes } = item
  if (!Array.isArray(attributes)) return isRecord(attributes) ? attributes[name] : undefined
  return attributes.find((entry) => isRecord(entry) && entry.name === name)?.value
}

/** The weight of one unit in kilograms; 0 when none is given. */
export function itemWeightKg(item: unknown): number {
  if (!isRecord(item)) return 0
  return (
    positive(item.weight_kg) ||
    positive(item.weight_g) / 1000 ||
    positive(attribute(item, 'weight_g')) / 1000 ||
    positive(attribute(item, 'weight_kg'))
  )
}
