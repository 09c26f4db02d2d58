import { ArrowDown, ArrowUp, ArrowUpDown } from 'lucide-react'
import { type Translate, useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import { type GearOrder, gearOrders } from './groupGear'
import { ToolButton } from './ToolButton'

const orderLabel = (t: Translate, by: GearOrder['by']): string => {
  switch (by) {
    case 'category':
      return t('ownedGear.category', 'Category')
    case 'name':
      return t('ownedGear.name', 'Name')
    case 'replacementValue':
      return t('ownedGear.replacementValue', 'Replacement value')
    case 'weight':
      return t('ownedGear.weight', 'Weight')
    case 'purchaseDate':
      return t('ownedGear.purchaseDate', 'Purchase date')
  }
}

interface SortMenuProps {
  order: GearOrder
  onOrder: (order: GearOrder) => void
}

/** Choosing the same order again turns it round. */
export function SortMenu({ order, onOrder }: SortMenuProps) {
  const { t } = useTranslation()
  return (
    <Menu
      trigger={
        <ToolButton icon={ArrowUpDown} word={orderLabel(t, order.by)} label={t('ownedGear.sort', 'Sort')} />
      }
      items={gearOrders.map((by) => {
        const isCurrent = by === order.by
        const Arrow = order.isDescending ? ArrowDown : ArrowUp
        return {
          label: orderLabel(t, by),
          checked: isCurrent,
          closes: true,
          detail: isCurrent && by !== 'category' && <Arrow size={14} />,
          onSelect: () =>
            onOrder({ by, isDescending: isCurrent && by !== 'category' && !order.isDescending }),
        }
      })}
    />
  )
}
