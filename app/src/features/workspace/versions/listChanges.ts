import {
  type ChangedField,
  computeDiff,
  type FieldChange,
  type ProviderNameContext,
  withProvidersNamed,
} from '@/data/projects'
import type { GearItem, ProjectSnapshot } from '@/types'

export interface ListedChange {
  type: 'added' | 'modified' | 'removed'
  item: GearItem
  categoryName: string
  changes?: Partial<Record<ChangedField, FieldChange>> | undefined
  /** The category in which it stood before. */
  movedFrom?: string | undefined
}

/** What one state of a gear list has more, less or otherwise than another, in the order of the list. */
export function listChanges(
  before: ProjectSnapshot,
  after: ProjectSnapshot,
  names: ProviderNameContext,
): ListedChange[] {
  const diff = computeDiff(before, after)
  if (!diff) return []
  const present = [...(after.categories ?? []), ...(after.temporaryGear ?? [])].flatMap(({ name, items }) =>
    items.flatMap((item): ListedChange[] => {
      const found = diff.itemChangesById.get(item.id)
      const change = found && withProvidersNamed(found, names)
      if (change?.type === 'added') return [{ type: 'added', item, categoryName: name }]
      if (change?.type !== 'modified') return []
      const { changes, movedFrom } = change
      return [{ type: 'modified', item, categoryName: name, changes, movedFrom: movedFrom?.categoryName }]
    }),
  )
  const removed = diff.removedItems.map(
    ({ item, categoryName }): ListedChange => ({ type: 'removed', item, categoryName }),
  )
  return [...present, ...removed]
}
