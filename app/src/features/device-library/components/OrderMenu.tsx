import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { SortMenu } from '@/shared/components'
import type { DeviceSortKey } from '../hooks/useDeviceSort'

interface OrderMenuProps {
  sortBy: DeviceSortKey
  sortOrder: 'asc' | 'desc'
  /** The current key turns the order around. */
  onToggle: (key: DeviceSortKey) => void
}

export const OrderMenu = memo(function OrderMenu({ sortBy, sortOrder, onToggle }: OrderMenuProps) {
  const { t } = useTranslation()
  return (
    <SortMenu
      order={sortBy}
      orders={[
        ['name', t('library.sort.name', 'Name')],
        ['date', t('library.sort.date', 'Date added')],
        ['category', t('library.sort.category', 'Category')],
      ]}
      detail={
        sortOrder === 'asc'
          ? t('library.sort.ascending', 'ascending')
          : t('library.sort.descending', 'descending')
      }
      onChange={onToggle}
    />
  )
})
