/*
 * Sorts the gear list and splits it into groups. By category there is one titled group for each
 * category that has items, sorted by name inside; any other order gives a single group without a
 * title. Sorting works on copies, so the list passed in keeps its order.
 */
import { groupBy } from '@common/groupBy'
import { GEAR_CATEGORIES } from '@/data/devices'
import { purchaseDateOf } from '@/data/owned-gear'
import type { ListGroup } from '@/shared/components/ListPage'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { compareNames } from '@/shared/utils/compareNames'
import { valueEachOf } from '../valueEach'

export const gearOrders = ['category', 'name', 'replacementValue', 'weight', 'purchaseDate'] as const

export interface GearOrder {
  by: (typeof gearOrders)[number]
  isDescending: boolean
}

/**
 * Zero, negative numbers and what isn't a finite number all count as no value. An empty string or
 * null becomes 0 in `Number`, and so null here.
 */
const positive = (value: unknown): number | null => {
  const number = Number(value)
  return Number.isFinite(number) && number > 0 ? number : null
}

/** Null where an item has nothing to be sorted by. */
function sortValueOf(item: ListedGear, by: GearOrder['by']): number | null {
  if (by === 'replacementValue') return positive(valueEachOf(item))
  if (by === 'weight') return positive(item.__weightKg)
  // Only the purchase date is left here, as names and categories are sorted elsewhere. A missing
  // date is parsed as "", which gives NaN and then null.
  const time = Date.parse(purchaseDateOf(item) ?? '')
  return Number.isNaN(time) ? null : time
}

const byName = (a: ListedGear, b: ListedGear) => compareNames(a.__title, b.__title)

/** What has no value stands last, in both directions. */
function sortGear(items: readonly ListedGear[], { by, isDescending }: GearOrder): ListedGear[] {
  const sign = isDescending ? -1 : 1
  if (by === 'name') return items.toSorted((a, b) => sign * byName(a, b))
  // Works out each value once per item instead of at each comparison.
  const values = new Map(items.map((item) => [item, sortValueOf(item, by)]))
  return items.toSorted((a, b) => {
    const one = values.get(a) ?? null
    const other = values.get(b) ?? null
    // Stands outside `sign`, so that the direction can't move items without a value to the top:
    // null against 10 gives 1 - 0, which puts the null later. If both are null, the name decides.
    if (one === null || other === null) return Number(one === null) - Number(other === null) || byName(a, b)
    // Equal values go by name from A to Z, also when descending.
    return sign * (one - other) || byName(a, b)
  })
}

/**
 * Sets the order of the groups, with "" last for items without a category. Only slugs in this list
 * get a group.
 */
const slugs = [...GEAR_CATEGORIES.map(({ slug }) => slug), '']

/** The register in its order; by category it has a group for each. */
export function groupGear(
  items: readonly ListedGear[],
  order: GearOrder,
  titleOf: (category: string) => string,
): ListGroup<ListedGear>[] {
  if (order.by !== 'category') return [{ id: order.by, entries: sortGear(items, order) }]
  // Sorted before the grouping, so that the entries of each group are in order by name.
  // `isDescending` has no effect here.
  const groups = groupBy(items.toSorted(byName), ({ __category }) => __category)
  return slugs.flatMap((slug) => {
    const entries = groups.get(slug)
    return entries ? [{ id: slug || 'none', title: titleOf(slug), entries }] : []
  })
}
