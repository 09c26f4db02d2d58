/*
 * Draws one struck-through row for an item that the current list no longer has, with its count,
 * name and details where present. Everything comes from the passed item; the row keeps no state
 * and offers no action.
 */
import { CircleMinus } from 'lucide-react'
import { detailsOf } from '@/data/projects'
import type { Translate } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import type { GearItem } from '@/types'
import './RemovedItemRow.css'

/** An item of the last export that is gone now. */
export function RemovedItemRow({ item, t }: { item: GearItem; t: Translate }) {
  const name = item.name || t('project.diff.unnamed', 'Unnamed')
  // A missing or unreadable quantity becomes NaN, which fails `> 1` below, so no count is drawn.
  const quantity = Number(item.quantity)
  const details = detailsOf(t, item)
  return (
    <div
      role="note"
      className="removed-row"
      data-testid={`removed-item-${item.id}`}
      aria-label={t('project.diff.removedItemLabel', 'Removed item: {name}', { name })}
    >
      <CircleMinus />
      {quantity > 1 && <span>{formatQuantity(quantity)}×</span>}
      <s className="clip">
        {name}
        {details && ` – ${details}`}
      </s>
    </div>
  )
}
