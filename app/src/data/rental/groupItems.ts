import type { RentalCategory } from '@/data/records/rentalTransactions'
import { isRecord } from '@/shared/utils/plain'
import { hasId, list } from '@/shared/utils/shape'

export interface ItemGroup<Item> {
  /** The category's id; null for lines without one. */
  id: string | null
  name: string
  notes: string
  isUncategorized: boolean
  items: Item[]
}

/** The lines under their categories, in the user's order; those without one come last. */
export function groupItemsByCategory<Item extends { categoryId?: string | undefined }>(
  items: readonly Item[],
  categories: readonly RentalCategory[] | undefined,
  { uncategorizedLabel = 'Uncategorized', includeEmpty = false } = {},
): ItemGroup<Item>[] {
  const groups = new Map<string, ItemGroup<Item>>()
  for (const category of list<RentalCategory>(categories)) {
    if (isRecord(category) && hasId(category) && !groups.has(category.id)) {
      const { id, name = '', notes = '' } = category
      groups.set(id, { id, name, notes, isUncategorized: false, items: [] })
    }
  }
  const others: Item[] = []
  for (const item of items) (groups.get(item.categoryId ?? '')?.items ?? others).push(item)
  const shown = [...groups.values()].filter((group) => includeEmpty || group.items.length)
  const last = { id: null, name: uncategorizedLabel, notes: '', isUncategorized: true, items: others }
  return others.length ? [...shown, last] : shown
}
