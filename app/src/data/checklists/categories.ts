import type { ChecklistItem } from '@/data/records/project-sections/checklists'

interface ChecklistCategory {
  key: string
  /** The key of the name in the dictionary. */
  label: string
  /** The English name. */
  fallback: string
  order: number
}

export const checklistCategories: readonly ChecklistCategory[] = [
  { key: 'planning', label: 'checklists.category.planning', fallback: 'Planning', order: 5 },
  { key: 'camera', label: 'checklists.category.camera', fallback: 'Camera', order: 10 },
  { key: 'lenses', label: 'checklists.category.lenses', fallback: 'Lenses', order: 20 },
  { key: 'monitoring', label: 'checklists.category.monitoring', fallback: 'Monitoring', order: 30 },
  { key: 'media', label: 'checklists.category.media', fallback: 'Media and Data', order: 40 },
  { key: 'power', label: 'checklists.category.power', fallback: 'Power', order: 50 },
  { key: 'gear', label: 'checklists.category.gear', fallback: 'Gear', order: 60 },
  { key: 'loading', label: 'checklists.category.loading', fallback: 'Loading', order: 70 },
]

export interface ChecklistGroup<Item> extends Omit<ChecklistCategory, 'order'> {
  items: Item[]
}

const unknownOrder = 99

/** Groups in their usual order; those that the table lacks follow as they first appear. */
export function groupChecklistItemsByCategory<Item extends Pick<ChecklistItem, 'category'>>(
  items: readonly Item[],
): ChecklistGroup<Item>[] {
  const groups = new Map<string, ChecklistGroup<Item> & { order: number }>()
  for (const item of items) {
    const key = item.category || 'gear'
    const group = groups.get(key) ?? {
      ...(checklistCategories.find((category) => category.key === key) ?? {
        key,
        label: key,
        fallback: key,
        order: unknownOrder,
      }),
      items: [],
    }
    group.items.push(item)
    groups.set(key, group)
  }
  return [...groups.values()].sort((a, b) => a.order - b.order).map(({ order, ...group }) => group)
}
