import { ArrowUpDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { Button, IconButton } from './Button'
import { Menu } from './Menu'

interface SortMenuProps<Order extends string> {
  order: Order
  /** All orders with their names. */
  orders: readonly (readonly [order: Order, name: string])[]
  /** Text behind the current order, such as its direction. */
  detail?: ReactNode
  onChange: (order: Order) => void
}

/** Says how a list is sorted, and offers the other ways. */
export function SortMenu<Order extends string>({ order, orders, detail, onChange }: SortMenuProps<Order>) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  return (
    <Menu
      trigger={
        isWide ? (
          <Button icon={ArrowUpDown}>{orders.find(([key]) => key === order)?.[1]}</Button>
        ) : (
          <IconButton icon={ArrowUpDown} label={t('ui.sort', 'Sort')} />
        )
      }
      items={orders.map(([key, label]) => ({
        label,
        checked: key === order,
        closes: true,
        detail: key === order && detail,
        onSelect: () => onChange(key),
      }))}
    />
  )
}
