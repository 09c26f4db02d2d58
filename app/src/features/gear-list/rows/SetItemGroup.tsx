import type { ReactNode } from 'react'
import type { GearItem } from '@/types'
import { GearSetHeader, type GearSetHeaderProps } from './GearSetHeader'
import './GearSetCard.css'

interface SetItemGroupProps extends GearSetHeaderProps {
  /** Draws one row, a list item. */
  renderItemRow: (item: GearItem, index: number) => ReactNode
  /** The place of each row in its category, by id. */
  itemIndexMap?: ReadonlyMap<string, number>
}

/** The rows of one gear set, together in their category. */
export function SetItemGroup({ renderItemRow, itemIndexMap, ...header }: SetItemGroupProps) {
  const { group, isCollapsed } = header
  return (
    <div className="gear-set">
      <GearSetHeader {...header} />
      {!isCollapsed && (
        <ul aria-label={group.setName}>
          {group.items.map((item) => renderItemRow(item, itemIndexMap?.get(item.id) ?? 0))}
        </ul>
      )}
    </div>
  )
}
