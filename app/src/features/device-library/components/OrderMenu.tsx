import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { SortMenu } from '@/shared/components'
import type { DeviceSortKey } from '../hooks/useDeviceSort'

interface OrderMenuProps {
  sortBy: DeviceSortKey
  sortOrder: 'asc' | 'desc'
  /** Whether what is shown has an order of the person's own. */
  hasOwnOrder: boolean
  /** The current key turns the order around. */
  onToggle: (key: DeviceSortKey) => void
}

export const OrderMenu = memo(function OrderMenu({
  sortBy,
  sortOrder,
  hasOwnOrder,
  onToggle,
}: OrderMenuProps) {
  const { t } = useTranslation()
  return (
    <SortMenu
      order={sortBy}
      orders={[
        ...(hasOwnOrder ? ([['own', t('library.sort.own', 'My order')]] as const) : []),
        ['name', t('library.sort.name', 'Name')],
        ['date', t('library.sort.date', 'Date added')],
        ['category', t('library.sort.category', 'Category')],
      ]}
      detail={
        sortBy !== 'own' &&
        (sortOrder === 'asc'
          ? t('library.sort.ascending', 'ascending')
          : t('library.sort.descending', 'descending'))
      }
      onChange={onToggle}
    />
  )
})
