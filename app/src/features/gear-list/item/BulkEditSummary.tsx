/*
 * Sums up a selection of two or more rows: their count, and whether they are all the same device.
 */
import { libraryIdOf } from '@/data/owned-gear'
import type { Translate } from '@/i18n'
import type { GearItem } from '@/types'

/** What several rows that are edited together have in common. */
export function BulkEditSummary({ items, t }: { items: readonly GearItem[]; t: Translate }) {
  const [first] = items
  // A single row needs no summary, and an empty selection has no first row to compare with.
  if (!first || items.length < 2) return null
  const device = libraryIdOf(first)
  // Rows without a library id never count as shared, even if none of them has one.
  const isShared = device !== undefined && items.every((item) => libraryIdOf(item) === device)
  return (
    <p className="secondary" data-testid="edit-item-bulk-summary">
      {t('items.edit.bulk.title', 'Editing {count} items', { count: items.length })}
      {' • '}
      {isShared ? (
        <span data-testid="edit-item-bulk-shared-device">
          {first.name || t('items.edit.bulk.sharedDevice', 'Same device across selection')}
        </span>
      ) : (
        <span data-testid="edit-item-bulk-mixed-devices">
          {t('items.edit.bulk.mixedDevices', 'Mixed devices')}
        </span>
      )}
    </p>
  )
}
