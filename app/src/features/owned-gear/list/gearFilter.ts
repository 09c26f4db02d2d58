import {
  conditionOf,
  countUnits,
  type GearStatus,
  isOwnedGearDeleted,
  isOwnedGearThere,
  statusOf,
} from '@/data/owned-gear'
import type { GearCondition } from '@/data/records/ownedGear'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { isRecord } from '@/shared/utils/plain'
import { valueEachOf } from '../valueEach'

/** What part of the register is shown. Each field narrows it. */
export interface GearView {
  /** Deleted items stand only here. */
  isDeleted?: boolean
  /** The category's slug; "" for items without one. */
  category?: string
  condition?: GearCondition
  status?: GearStatus
  brands?: readonly string[]
  /** Values that the item's device has to have, by the name of the attribute; of several one is enough. */
  attributes?: Readonly<Record<string, readonly string[]>>
}

export const wholeRegister: GearView = {}

export const filterGear = (items: readonly ListedGear[], view: GearView): readonly ListedGear[] =>
  items.filter(
    (item) =>
      isOwnedGearDeleted(item) === Boolean(view.isDeleted) &&
      (view.category === undefined || item.__category === view.category) &&
      (view.condition === undefined || conditionOf(item) === view.condition) &&
      (view.status === undefined || statusOf(item) === view.status) &&
      (!view.brands?.length || view.brands.includes(item.__deviceBrand)) &&
      Object.entries(view.attributes ?? {}).every(
        ([name, wanted]) =>
          !wanted.length || valuesOf(item, name).some((value) => wanted.includes(String(value))),
      ),
  )

type Plain = string | number

/** What an attribute can be filtered by: ports and mounts by their type, whole sentences not at all. */
function plainValues(value: unknown): Plain[] {
  if (Array.isArray(value)) return value.flatMap(plainValues)
  if (isRecord(value)) return plainValues(value.type ?? value.portType)
  return (typeof value === 'string' && value !== '' && value.length < 30) || typeof value === 'number'
    ? [value]
    : []
}

const valuesOf = ({ __device }: ListedGear, name: string): Plain[] =>
  plainValues(__device?.attributes?.findLast((attribute) => attribute.name === name)?.value)

export interface AttributeChoice {
  name: string
  /** Each value with the number of items that have it, the most common first. */
  values: readonly { value: Plain; count: number }[]
}

const mostChoices = 8
const mostValues = 14

/** Attributes by which items can be told apart: several share a value. The most common come first. */
export function attributeChoices(items: readonly ListedGear[]): AttributeChoice[] {
  const found = new Map<string, Map<Plain, number>>()
  for (const item of items) {
    for (const name of new Set(item.__device?.attributes?.map((attribute) => attribute.name))) {
      const counts = found.get(name) ?? new Map<Plain, number>()
      for (const value of new Set(valuesOf(item, name))) counts.set(value, (counts.get(value) ?? 0) + 1)
      found.set(name, counts)
    }
  }
  const sum = (counts: ReadonlyMap<Plain, number>) =>
    [...counts.values()].reduce((all, count) => all + count, 0)
  return [...found]
    .filter(([, counts]) => counts.size > 1 && counts.size <= mostValues && sum(counts) > counts.size)
    .sort(([, a], [, b]) => sum(b) - sum(a))
    .slice(0, mostChoices)
    .map(([name, counts]) => ({
      name,
      values: [...counts].map(([value, count]) => ({ value, count })).sort((a, b) => b.count - a.count),
    }))
}

/** What all units of an item would cost today. */
export const replacementOf = (item: ListedGear): number =>
  Math.max(0, valueEachOf(item) ?? 0) * countUnits(item)

/** What items of a list would cost today. What is lost or deleted counts only where nothing else is listed. */
export function worthOf(items: readonly ListedGear[], list = items): number {
  const counted = list.some(isOwnedGearThere) ? items.filter(isOwnedGearThere) : items
  return counted.reduce((sum, item) => sum + replacementOf(item), 0)
}
